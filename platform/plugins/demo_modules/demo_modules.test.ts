import { expect, test } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { moduleWith, settle, withModules } from '../../../journeys/support/unit/modules';
import './demo_modules.js';

withModules();

test('the spa greets whoever is there, and not the customer before', async () => {
  fakeServers();
  moduleWith([], { views: { 20: {} } });
  const { profile } = vrel.firebase.auth.user_data;
  for (const displayName of ['Mira', undefined]) {
    profile.displayName = displayName;
    window.$KESTO_REGISTER_BUTTON_FUNCTION?.open_spa('1');
    await settle();
    expect(getUrlParameter('name')).toBe(displayName);
  }
});

test('who has scrolled a list at the station keeps its rows', () => {
  const block = $('<div class="zurich-block"><div><div></div></div></div>').appendTo(document.body);
  const [frame, container] = [block.children(), block.find('div div')];
  const free: unknown[] = [];
  const renew = (isFree: () => unknown): void => void free.push(isFree());
  const list: any = { frame, table: { container, getChecked: () => [] }, rows: () => $(), renew };
  vrel.qable.instances.bookings = list;
  for (const [page, rows] of [
    [0, 0],
    [900, 0],
    [0, 900],
  ]) {
    block.scrollTop(page);
    container.scrollTop(rows);
    (vrel.platforms.station.modules.spa as any).getOrders();
  }
  delete vrel.qable.instances.bookings;
  expect(free).toEqual([true, false, false]);
});
