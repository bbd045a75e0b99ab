import { expect, test, vi } from 'vitest';
import { settle, withModules } from '../../../journeys/support/unit/modules';
import { Database } from '../../library/identity/database';

declare let localCache: Record<string, any>;

withModules();

function enable(uid?: string) {
  vrel.firebase.auth.user = (uid && { uid }) as any;
  const listen = vi.spyOn(Database.prototype, 'get').mockReturnValue(undefined as never);
  const write = vi.spyOn(Database.prototype, 'update').mockReturnValue(undefined);
  vrel.custom_modules.helpers.enable_realtime(false, true);
  const deliver = (node: unknown) => (listen.mock.lastCall as any)[3]('', node);
  return { deliver, write };
}

test('a change counts once, and only for the tables of modules', () => {
  const names = ['GC-M3V1', 'GC-M3V2Da', 'GC-M31V1', 'sales'];
  for (const name of names) localCache[name] = [{ 17: { id: '17', n: 'old' } }, {}];
  const values = () => names.map((name) => Object.values(localCache[name][0][17]).join());
  const change = (n: string) => ({ entity: ['GC-M3V1', 'sales'], moduleId: 3, id: 17, data: { id: '9', n } });
  const { deliver } = enable();
  deliver({ data: change('from before') });
  expect(values()).toEqual(['17,old', '17,old', '17,old', '17,old']);
  deliver({ data: change('new') });
  localCache['GC-M3V1'][0][17].n = 'newer';
  deliver({ data: change('new'), mouses: {} });
  expect(values()).toEqual(['17,newer', '17,new', '17,old', '17,old']);
});

test('pointers go out rarely and only with a user; those of others show their names as text, and leave at rest', async () => {
  const move = (pageX: number) => $(document).trigger($.Event('pointermove', { pageX, pageY: 1 }));
  const { write } = enable();
  move(1);
  await settle(300);
  enable('me');
  const { deliver } = enable('me');
  for (const x of [2, 3, 4]) move(x);
  await settle(300);
  expect(write.mock.calls.map(([, members]: any) => members.mouses.me.x)).toEqual([4]);

  const pointer = { x: 5, y: 6, ts: time.timestamp.UTC(), myName: '<b>Eva' };
  deliver(null);
  deliver({ mouses: { me: pointer, eva: pointer } });
  expect($('.kesto-flow-real-time-user').text()).toBe('<<b>Eva');
  await settle(11_000);
  expect($('.kesto-flow-real-time-user').length).toBe(0);
});
