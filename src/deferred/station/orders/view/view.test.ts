import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../../journeys/support/unit/fake-servers';
import { inTheKitchen, orderRows } from '../../../../../journeys/support/unit/order-rows';
import { runningApp } from '../../../../../journeys/support/unit/running-app';
import type { LineButton, Rows, ViewOptions } from './drawing';

beforeEach(() => {
  runningApp();
  inTheKitchen();
  for (const name of ['EXTEND_TEMPLATES', 'REGISTER_STATION_ORDER_NEXT_BUTTON', 'REGISTER_STATION_ON_LOAD_ORDER'])
    Object.assign(window, { [`$KESTO_${name}`]: {} });
});

async function display(orders: Rows, options?: ViewOptions, buttons?: LineButton[]) {
  const calls = fakeServers(() => [200, { result: { orders } }]);
  const view = $('<div>').appendTo(document.body);
  vrel.station.actions.displayOrder({ 1: orders[1] }, view, !buttons, '', '', buttons, options);
  await vi.waitFor(() => expect(view.find('[data-amount]').length).toBeGreaterThan(0));
  const texts = (selector: string) => view.find(selector).get().map(words);
  return { view, calls, texts };
}

const words = (element: HTMLElement) =>
  [...element.children]
    .map((cell) => cell.textContent?.trim())
    .filter(Boolean)
    .join(' | ');

test('equal rows share a line, and the total counts what is not cancelled', async () => {
  const { view, calls, texts } = await display(
    orderRows(
      { order_number: '<b>A' },
      { order_articles_groups_parent_id: '0', order_value2: '0' },
      { order_comment: '[["<i>Eve","<img src=x>",1,1]]' },
      { order_status: 'storno' },
      { order_status: null },
      { order_articles_groups_parent_id: 1 },
      { order_value: 'gone', order_readable_name: '<img src=x>', save_menu_price: 'free', order_value2: 1768482000 },
      { order_value: 'auth', save_menu_price: 0 },
    ),
  );
  expect(calls[0].fields).toMatchObject({ stornos: '1', sales_id: '12' });
  expect(texts('.kesto-station-order-row-main')).toEqual([
    '2x | Soup | 9.50 CHF | 19.00 CHF | Pending',
    '1x | Soup | 9.50 CHF | 9.50 CHF | Pending',
    '1x | Soup | 9.50 CHF | 0.00 CHF | Canceled',
    '1x | Soup | 9.50 CHF | 9.50 CHF | Rejected',
    '1x | <img src=x> | Pending',
    '1x | Authorization Request | 0.00 CHF | Pending',
  ]);
  expect(texts('.kesto-station-order-flags').filter(Boolean)).toEqual(['<i>Eve <img src=x>', '15.01.2026 14:00']);
  expect(view.find('[data-ordergroup-total]').attr('data-ordergroup-total')).toBe('38');
  expect([view.find('h2').text(), view.find('img').length]).toEqual(['Order <b>A', 0]);
});

test('what a guest sends as a record shows as one, and data that can’t be drawn cost only themselves', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(vrel.rules, 'display').mockImplementation(() => JSON.parse(''));
  const { texts } = await display(
    orderRows({ order_comment: '[[{"toString":0},{"valueOf":0,"toString":null},1,1]]' }, {}),
  );
  expect(texts('.kesto-station-order-flags')).toEqual(['{"toString":0} {"valueOf":0,"toString":null}', '']);
});

test("a plug-in's status may cost nothing, and its frame around the lines changes no sum", async () => {
  vrel.basket.badStatuses.push('no_show');
  kesto_extend_template('station', 'requests', 'frame', (line) => $('<div>').append(line));
  const { texts } = await display(orderRows({}, {}, {}, { order_status: 'no_show' }));
  vrel.basket.badStatuses.pop();
  expect(texts('.total')).toEqual(['Total amount | 28.50 CHF']);
});

test('rows that differ only in their status stay apart', async () => {
  const rows = orderRows({ order_status: 'granted' }, { order_status: 'confirmed' });
  const { view } = await display(rows, { no_prices: true }, []);
  expect(view.find('[data-amount="1"]')).toHaveLength(2);
  expect(view.find('.total, [data-ordergroup-total]')).toHaveLength(0);
});

test('a line of another station counts, but can’t be pressed and reaches no button', async () => {
  const [click, button] = [vi.fn(), vi.fn((_assigned: Rows) => $('<a>'))];
  window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON = { button: { button } };
  const { view, texts } = await display(orderRows({}, { order_value: '2' }), {}, [{ title: 'edit', click }]);
  for (const each of view.find('[data-amount] .kesto-btn')) each.click();
  expect(click.mock.calls.map(([row]) => row.id_order)).toEqual([1]);
  expect(Object.keys(button.mock.calls[0][0])).toEqual(['1']);
  expect(view.find('[data-station-disabled]').attr('data-station-disabled-flag')).toBe('Assigned to other workstation');
  expect([texts('.total'), texts('.kesto-station-order-flags')]).toEqual([['Total amount | 19.00 CHF'], ['', 'Now']]);
});

test('plug-ins add prices, lines and buttons; one that fails takes nothing away', async () => {
  const fail = () => JSON.parse('');
  const named = (name: string, more = {}) => ({ button: () => $('<a>').text(name), ...more });
  kesto_extend_template('station', 'requests', 'large', (line, { newRow }) => line.append(newRow('Large', 3)));
  kesto_extend_template('station', 'requests-end', 'tip', (all, { newRow }) =>
    all.append(newRow('Tip', '2', true), newRow('Tax', 1)),
  );
  window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON = {
    last: named('last', { bottom: true }),
    broken: { button: fail },
    unsure: named('unsure', { condition: fail }),
    silent: named('silent', { condition: () => {}, article_types: ['default'] }),
    refused: named('refused', { condition: () => 0 }),
    forNone: named('for none', { article_types: [] }),
  };
  kesto_register_station_on_load_order('broken', fail);
  const written = ['1,234.50', '2.5 CHF', '12.50 &euro;', 'CHF NaN'];
  kesto_register_station_on_load_order('paid', (_rows, id, all, newRow) =>
    all.append(newRow(`Paid ${id}`, 5, '', 'EUR'), ...written.map((price) => newRow('Card', price))),
  );

  const { texts } = await display(orderRows({}, {}));
  expect(texts('.kesto-receipt-suborder, .pluginized, .end, .total')).toEqual([
    'Large | 3.00 CHF | 6.00 CHF',
    '25.00 CHF',
    'Tip | 2.00 CHF',
    'Tax | 1.00 CHF',
    'Total amount | 27.00 CHF',
    'Paid 12 | 5.00 EUR',
    'Card | 1,234.50 CHF',
    'Card | 2.5 CHF',
    'Card | 12.50 €',
    'Card | 0.00 CHF',
  ]);
  expect(texts('.kesto-station-order-btn-container')).toEqual(['silent | last']);
});

test('who answers one of several dishes that share a line reads that only one is meant', async () => {
  const { view } = await display(orderRows({}, {}, { order_value: 'gone', order_readable_name: '<b>Pie' }));
  const dialog = () => $('.vrelModal[aria-hidden="false"]');
  for (const words of ['Soup · 1 of 2', '<b>Pie']) {
    view
      .find('.createInsert')
      .eq(words.includes('Soup') ? 0 : 1)
      .trigger('click');
    expect(dialog().find('.kesto-station-answered').text()).toBe(words);
    dialog().find('.workflow-action').first().trigger('click');
    expect(dialog().find('.kesto-station-answered').text()).toBe(words);
    vrel.modal.closeAll();
  }
});

test.each([
  ['running', ''],
  ['deleted', 'deleted'],
])('a press sets a row that is %s back to sent, and draws anew', async (order_status, oldStatus) => {
  const { view, calls } = await display(orderRows({ order_status }));
  view.find('.createInsert').trigger('click');
  await vi.waitFor(() => expect(calls).toHaveLength(4));
  expect(calls[2].fields).toMatchObject({ 'ids[]': '1', newStatus: 'sent', oldStatus });
  expect([view.find('h2').length, loader.isShown()]).toEqual([1, false]);
});

test.each<[number, object]>([
  [500, {}],
  [200, { pdo_error: 1 }],
  [200, {}],
])('rows that don’t come (%s %j) are no empty order', async (...refusal) => {
  const orders = orderRows({});
  let reply: [number, object] = refusal;
  fakeServers(() => reply);
  const view = $('<div>');
  vrel.station.actions.displayOrder(orders, view, true);
  await vi.waitFor(() => expect(view.find('[role=alert]').text()).toContain('could not be loaded'));
  reply = [200, { result: { orders } }];
  view.find('[role=alert] a').trigger('click');
  await vi.waitFor(() => expect(view.text()).toContain('Soup'));
});
