import { expect, test, vi } from 'vitest';
import { servePage } from '../../../journeys/support/unit/hosted-page';

const service = await servePage();

test('a message is written where the customer listens, and listeners are found by plug-in and action', async () => {
  const [done, listener] = [vi.fn(), vi.fn()];
  kesto_send_message('mia', 'articles', 'ready', { text: 'Soup' }, done);
  await expect.poll(() => done.mock.calls).toEqual([[]]);
  const message = { plugin_identifier: 'articles', action: 'ready', value: { text: 'Soup' } };
  expect(service.database.read('temp_user_data/messages/mia')).toEqual(message);
  kesto_listen_on_message('articles', 'ready', listener);
  expect(window.$KESTO_LISTEN_ON_MESSAGE).toEqual({ articles: { ready: listener } });
});
