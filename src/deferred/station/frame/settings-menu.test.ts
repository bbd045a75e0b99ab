import { expect, test, vi } from 'vitest';
import { requestsModule, startStation } from '../../../../journeys/support/unit/station-frame';

const { station } = vrel.platforms;
const press = (text: string) =>
  $('[role="button"]')
    .get()
    .reverse()
    .find(({ textContent }) => textContent?.includes(text))
    ?.click();

test("a plug-in's box takes the place of ours of that name, or follows while its condition holds", () => {
  startStation();
  const box = (title: string, more = {}) => ({ icon: '', title, text: '', click: vi.fn(), ...more });
  const restart = box('Restart till');
  kesto_register_station_settings_button('printer', box('Printer'));
  kesto_register_station_settings_button('reload', restart);
  kesto_register_station_settings_button('scale', box('Scale', { condition: () => false }));
  station.forms.settings();
  expect($('.vrel-modal-choices').text()).toMatch(/^Sound.*Settings.*Synchronize.*content\.Restart tillPrinter$/);
  press('Restart till');
  expect(restart.click).toHaveBeenCalledOnce();
});

test("a tile that staff add to a plug-in's dashboard is kept with the options of this view", () => {
  startStation({ requests: requestsModule({ opts: { default: { late: true } } }) });
  const grid = { on: vi.fn(), off: vi.fn(), save_sort: vi.fn() };
  Object.assign(station.modules.dashboard, { settings: grid });
  station.modules.settings.dashboard.init();
  expect(grid.on.mock.calls.flat()).toEqual(['0', '1']);
  press('New');
  press('Requests');
  const tile = { module: 'requests', enabled: true, size: 12, height: '70vh', opts: { late: true } };
  expect(station.settings.get('dashboard-default')).toEqual([tile]);
  expect(grid.save_sort).toHaveBeenCalledExactlyOnceWith(0);
  expect(grid.off).toHaveBeenLastCalledWith('all');
});
