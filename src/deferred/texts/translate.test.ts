import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/fake-servers';

const SECOND = { deepl_api_key: 'key', languages_default_service: 'deepl_api_key' };

test.each([
  [{}, 'ja', 'google_translate', '1 soup', 'eine \\"Suppe\\" &amp;lt;3', 'Eine "Suppe" <3'],
  [SECOND, 'ja', 'deepl', 'épicé', 'scharf', 'scharf'],
  [SECOND, 'el', 'google_translate', 'Soup', undefined, ''],
])(
  'with %j, into %s, %s is asked for %j; its %j becomes %j',
  async (settings, target, service, text, answer, result) => {
    global_settings = { ...settings };
    const calls = fakeServers(() => [
      200,
      answer ? { data: { translations: [{ translatedText: answer }] } } : { error: 1 },
    ]);
    const translated = vi.fn();
    vrel.api.google.translate.translate(text, 'fr', target, translated);
    await vi.waitFor(() => expect(translated.mock.lastCall?.[1]).toBe(result));
    expect(calls).toMatchObject([
      {
        url: expect.stringContaining(`/${service}/Translate`),
        fields: { source: 'fr', target, format: 'html', q: text },
      },
    ]);
  },
);
