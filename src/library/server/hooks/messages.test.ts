import { expect, test, vi } from 'vitest';

test('a message is written where the customer listens, and listeners are found by plug-in and action', () => {
  const update = vi.fn((_path: string, _data: object, done?: (result?: unknown) => void) => done?.('written'));
  class database {
    expose() {
      return { update };
    }
  }
  Object.assign(vrel, { firebase: { database } });
  const [done, listener] = [vi.fn(), vi.fn()];
  kesto_send_message('mia', 'articles', 'ready', { text: 'Soup' }, done);
  kesto_send_message('mia', 'articles', 'ready', 1);
  const message = { plugin_identifier: 'articles', action: 'ready', value: { text: 'Soup' } };
  expect(update.mock.calls[0].slice(0, 2)).toEqual(['temp_user_data/messages/mia', message]);
  expect(done).toHaveBeenCalledWith();
  kesto_listen_on_message('articles', 'ready', listener);
  expect(window.$KESTO_LISTEN_ON_MESSAGE).toEqual({ articles: { ready: listener } });
});
