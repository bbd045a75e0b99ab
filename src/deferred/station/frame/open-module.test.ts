import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { drawn } from '../../../../journeys/support/unit/forms';
import { requestsModule, startStation } from '../../../../journeys/support/unit/station-frame';

const { station } = vrel.platforms;
const { container, containerButton, containerIconText } = station.helpers.new;

test('a block is built once and emptied at each use; its buttons are there once, its filters as often as asked', () => {
  startStation();
  const block = container(6, '', 5).text('old');
  expect(container(12, 'auto', 5)[0]).toBe(block[0]);
  expect([block.text(), block.parent().data()]).toEqual(['', { name: 5, width: 6, height: '30vh' }]);

  const click = vi.fn();
  for (const text of ['First', 'Second']) {
    containerIconText(block, text, 'ion-printer', '', click);
    containerButton(block, '', '', text, '', click);
  }
  expect(block.text().trim().split(/\s+/)).toEqual(['Second', 'First', 'First']);
  const button = block.find('.kesto-btn').trigger('click');
  expect(click.mock.lastCall?.[0][0]).toBe(button[0]);
});

test('options that are stored for a block replace those of the module; one that draws itself gets nothing else', () => {
  const spa = { dashboard: true, customInit: true, init: vi.fn(), opts: { day: 1 }, listeners: [vi.fn()] };
  startStation({ requests: requestsModule(), spa });
  station.settings.put('dashboard-spa-1', { day: 2 });
  $('[data-key="spa"]').trigger('click');
  vrel.app.helpers.reload();
  expect(spa.init).toHaveBeenCalledExactlyOnceWith(station.containers[1], { day: 2 });
  expect(spa.listeners[0]).not.toHaveBeenCalled();
});

test('a form that comes when staff have turned to another module stays away', async () => {
  startStation({ requests: requestsModule(), spa: { dashboard: true } });
  const asked = fakeServers(() => [200, { struct: drawn({ name: {} }), opts: {} }]);
  vrel.orm.new('visits');
  expect(asked).toHaveLength(1);
  $('[data-key="spa"]').trigger('click');
  await vi.waitFor(() => expect(loader.isShown()).toBe(false));
  expect($('[data-orm-form]')).toHaveLength(0);
});

test.each([
  ['its table takes from the default form', { table: { workflows: 'inherit', view: 'table' } }, 'table'],
  ['without a table it has its default form', {}, 'default'],
])('a module of forms alone gets its stored records and a plus: %s', (_what, more, form) => {
  startStation();
  const create = vi.fn();
  Object.assign(station, { workflows: { ...station.workflows, new: create } });
  const base = { cols: { title: {} }, workflows: { click: [] } };
  station.forms.notes = { default: base, ...more };
  station.settings.put('module_example_data_notes', { a: { title: 'Order ice' } });
  const block = container(12, 'auto', 'notes');
  for (let times = 2; times--; ) station.modules.all.init('notes', 'table', block, {});

  expect(station.example_data.notes).toEqual({ a: { title: 'Order ice' } });
  expect(station.forms.notes[station.active_module_forms.notes]).toMatchObject(base);
  block.find('.custom-icon').trigger('click');
  expect(create).toHaveBeenCalledExactlyOnceWith('notes', form, '', expect.anything());
});
