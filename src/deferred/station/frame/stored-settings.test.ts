import { expect, onTestFinished, test, vi } from 'vitest';
import { startStation } from '../../../../journeys/support/unit/station-frame';

const { settings, example_data, forms } = vrel.platforms.station;

test('each station finds its own settings again after a logout, without the elements of its tiles', () => {
  const tiles = [{ opts: { size: 2, current_container: $('<div>') } }];
  app.id_station = 3;
  localStorage['localUser.station_v2_settings.3'] = '[broken';
  settings.put('tiles', tiles);
  settings.put('zero', 0);
  app.id_station = 4;
  expect(settings.get('tiles')).toBe(false);
  vrel.cookie.clear();
  app.id_station = 3;
  expect(['tiles', 'zero', 'constructor'].map(settings.get)).toEqual([[{ opts: { size: 2 } }], false, false]);
});

test('staff are told when the device does not keep their records', () => {
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  onTestFinished(() => full.mockRestore());
  example_data.create('tasks', { a: { title: 'Order ice' } });
  expect($('.kesto-toaster[role="alert"]').text()).toBe(label('station_not_stored'));
  expect(example_data.tasks.a.title).toBe('Order ice');
});

test('a module that has only forms has its records before it is opened: a workflow of another may add to them', () => {
  app.id_station = 3;
  settings.put('module_example_data_calls', { a: { title: 'Call back' } });
  forms.calls = { default: {} };
  startStation();
  expect(example_data.calls).toEqual({ a: { title: 'Call back' } });
});
