import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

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

const { translate } = vrel.api.google;

test('the language that the user chooses is kept, with the box for translating at once', () => {
  const chosen = vi.fn();
  expect([translate.lang(), translate.option.get('auto')]).toEqual(['en', false]);
  const box = $('<input type="checkbox" id="auto_translate" checked>').appendTo(document.body);
  const choose = (code: string): void => {
    translate.changeLang(chosen);
    $('.popup-classic select').last().val(code);
    $('.popup-classic .success').last().trigger('click');
  };
  choose('fr');
  expect([translate.lang(), translate.option.get('auto'), chosen.mock.calls.length]).toEqual(['fr', true, 1]);
  box.prop('checked', false);
  choose('');
  expect([translate.lang(), translate.option.get('auto'), chosen.mock.calls.length]).toEqual(['fr', false, 1]);
});

test('a share of translated texts has the class of its quarter', () => {
  const classes = [-5, '25', 60, 99, 99.5, 100, 101, 'all'].map(translate.getAvgColor);
  expect(classes).toEqual(['avg-25', 'avg-25', 'avg-75', 'avg-99', '', 'avg-100', '', '']);
});
