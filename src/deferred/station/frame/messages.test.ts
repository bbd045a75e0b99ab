import { expect, test, vi } from 'vitest';
import { servePage } from '../../../../journeys/support/unit/hosted-page';

const service = await servePage();
const { listenToStationId, sendMessageToStationId } = vrel.station.realtime;
fqdn = 'demo.example';
const pathOf = (id: number) => `testdata/demo_example/customStationListener/${id}`;

test('a station gets each new message, also the same one twice, but not the one from before it listened', async () => {
  service.database.write(pathOf(3), { message: 'old', submessage: 'news' });
  const handle = vi.fn();
  listenToStationId(3, handle);
  await vi.waitUntil(() => vrel.firebase.data.listeners[pathOf(3)].once);
  await vrel.firebase.data.listeners[pathOf(3)].once('value');
  sendMessageToStationId(3, 'print');
  sendMessageToStationId(3, 'print');
  await vi.waitUntil(() => handle.mock.calls.length === 2);
  expect(handle.mock.calls.flat()).toEqual(['print', '', 'print', '']);
});

test('on request it gets the last message too, and hears when there is none any more', async () => {
  service.database.write(pathOf(4), { message: 'open', submessage: 'A-7' });
  const [handle, onEmpty] = [vi.fn(), vi.fn()];
  listenToStationId(4, handle, true, onEmpty);
  await vi.waitUntil(() => handle.mock.calls.length);
  service.database.write(pathOf(4), { submessage: 'alone' });
  service.database.write(pathOf(4), null);
  await vi.waitUntil(() => onEmpty.mock.calls.length);
  expect([handle.mock.calls, onEmpty.mock.calls]).toEqual([[['open', 'A-7']], [[]]]);
});
