import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { runningApp } from '../../../../journeys/support/unit/running-app';

test.each([
  ['a refusal', 403, {}],
  ['no address', 200, {}],
  ['an address that runs code', 200, { token: 'javascript:alert(1)' }],
])('%s opens no frame, and says so', async (_what, status, body) => {
  const { unknown_error } = runningApp();
  fakeServers(() => [status, body]);
  vrel.station.helpers.accessStation('rota/Access', {});
  await vi.waitUntil(() => unknown_error.mock.calls.length);
  expect($('iframe')).toHaveLength(0);
});
