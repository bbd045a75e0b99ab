import { expect, test, vi } from 'vitest';

test('a station of a special kind opens again what is open', () => {
  const spa = { activeSubModule: 'today', rerender: false, steps: { openSubModule: vi.fn() } };
  Object.assign(vrel.platforms, { station: { modules: { spa } } });
  Object.assign(app, { customer_enabled: false, station_enabled: true, station_type: 'spa' });
  vrel.app.helpers.reload();
  expect([spa.rerender, spa.steps.openSubModule.mock.calls]).toEqual([true, [['today']]]);
});
