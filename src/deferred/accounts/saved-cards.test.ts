import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

test.each<[what: string, reply: [number, object] | undefined, cards?: object[]]>([
  ['cards', [200, { result: [{ ID: 7 }] }], [{ ID: 7 }]],
  ['cards after the first was removed', [200, { result: { 1: { ID: 7 } } }], [{ ID: 7 }]],
  ['no cards', [200, { result: [] }], []],
  ['a reply without a list', [200, {}]],
  ['no connection', undefined],
])('%s', async (_what, reply, cards) => {
  const calls = fakeServers(() => reply);
  const [ok, fail] = [vi.fn(), vi.fn()];
  vrel.payment.getCreditCards('', ok, fail);
  await expect.poll(() => ok.mock.calls.length + fail.mock.calls.length).toBe(1);
  expect(ok.mock.calls).toEqual(cards ? [[cards]] : []);
  expect(calls[0]).toMatchObject({ url: `${options.uri.wp}api/v4/payments/AppUser/Get`, fields: { type: '' } });
  expect($('.popup-classic').length).toBe(reply ? 0 : 1);
});
