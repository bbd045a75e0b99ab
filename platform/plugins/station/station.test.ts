import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { heard } from '../../../journeys/support/unit/heard';
import { inTheKitchen, orderRows } from '../../../journeys/support/unit/order-rows';
import { runningApp } from '../../../journeys/support/unit/running-app';
import { press, stackEntries } from '../../../journeys/support/unit/stacked';
import './station.js';

const { requests } = vrel.platforms.station.modules;
const load = (name: string) => import(`../../files/kestoin/station/${name}.js`);
for (const name of ['feed', 'card', 'board', 'alerts', 'finish']) await load(name);
const { feed, board } = requests.parts;

/** The open requests, each as the function that answers it. */
const asked: ((reply: unknown) => void)[] = [];
const block = $('<div>');

/** A soup for each of these orders. */
const soups = (...groups: number[]) => ({
  result: { orders: orderRows(...groups.map((id) => ({ id_order_group: id, order_number: `A-${id}` }))) },
});
const cards = () =>
  block
    .find('.station-card')
    .get()
    .map(({ dataset }) => Number(dataset.id));

function ask(list = 'open') {
  feed.fetch(list);
  vi.advanceTimersByTime(300);
  return asked[asked.length - 1];
}

beforeEach(() => {
  runningApp();
  inTheKitchen();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  );
  vi.spyOn(vrel, 'request').mockImplementation((_target, _fields, _method, ended: any) => void asked.push(ended));
  asked.length = 0;
  document.body.replaceChildren(block.empty()[0]);
  board.show('open', block);
});

test('files that have not arrived are fetched again, and then the orders', () => {
  let arrived = 5;
  vi.spyOn(vrel, 'import').mockImplementation((how: any, files: any, done: any) => {
    $('link').remove();
    for (const file of files.slice(0, arrived))
      $('<link>')
        .attr('href', how.namespace + file)
        .appendTo('head');
    done();
  });
  requests.init(block.empty());
  expect([block.text(), asked.length]).toEqual([expect.stringContaining('could not be loaded'), 0]);
  arrived = 6;
  vi.advanceTimersByTime(5100);
  expect(block.text()).toBe('');
  asked[0]({ status: 503 });
});

test('a failure is no empty list: nothing is counted, and the request is sent again', () => {
  Object.assign(app, { show_connection_details: true, station_gotOrders: 0 });
  const counted = vi.fn();
  requests.dashboardGetter(counted);
  ask()({ status: 0 });
  expect([block.text(), app.station_gotOrders]).toEqual([expect.stringContaining('could not be loaded'), 0]);
  expect(counted).not.toHaveBeenCalled();
  expect($('.kesto-toaster').text()).toContain('You are offline');

  vi.advanceTimersByTime(5100);
  asked[1](soups());
  expect(counted.mock.calls).toEqual([[0]]);
  vi.advanceTimersByTime(1000);
  expect([block.text(), $('.kesto-toaster').length]).toEqual(['No orders', 0]);
  expect(app.station_gotOrders).toBeGreaterThan(0);
});

test('another module that is open renews what it shows once a minute, and the list its orders alone', () => {
  const renew = vi.spyOn(vrel.station, 'rerender').mockImplementation(() => {});
  onTestFinished(() => renew.mockRestore());
  const minute = () => {
    vi.advanceTimersByTime(60_000);
    for (let signal = 0; signal < 2; signal++) ask()(soups());
    return renew.mock.calls.length;
  };
  const beside = minute();
  block.empty();
  expect([beside, minute(), minute()]).toEqual([0, 1, 2]);
});

test.each(['open', 'finished'])('a list of %s orders says since when it lacks news, until it has them', (list) => {
  board.show(list, block.empty());
  ask(list)(soups(1));
  ask(list)({ status: 503 });
  expect([cards(), block.text()]).toEqual([[1], expect.stringMatching(/^No connection since \d\d:\d\d\./)]);
  vi.advanceTimersByTime(5100);
  asked[2](soups(1));
  expect(block.text()).not.toContain('No connection');
});

test.each(['open', 'finished'])('a list of %s orders tells soon that the line has gone down', (list) => {
  board.show(list, block.empty());
  ask(list)(soups(1));
  dispatchEvent(new Event('offline'));
  vi.advanceTimersByTime(2100);
  for (const ended of asked.slice(1)) ended({ status: 0 });
  expect(block.text()).toContain('No connection');
});

test('questions of one moment share a request, and an answer that was overtaken draws nothing', () => {
  feed.fetch('open');
  const [older, newer] = [ask(), ask()];
  expect(asked).toHaveLength(2);
  newer(soups(2));
  older(soups(1, 2));
  expect(cards()).toEqual([2]);
});

test('an answer that holds only what has changed leaves the other orders as they are', () => {
  ask()({ result: { ...soups(1, 2, 3).result, groups: [1, 2, 3], version: 7 } });
  ask()({ result: { ...soups(3, 3, 4).result, groups: [2, 3, 4], version: 8 } });
  expect(vi.mocked(vrel.request).mock.lastCall?.[1]).toMatchObject({ since: 7 });
  expect([cards(), block.find('.station-card-dish > b').text()]).toEqual([[2, 3, 4], '1×2×1×']);
});

test('answers that the server has made in another order than they were asked for lose no order', () => {
  const changes = (version: number, groups: number[], ...changed: number[]) => ({
    result: { ...soups(...changed).result, groups, version },
  });
  ask()(changes(1, [1], 1));
  const [first, second] = [ask(), ask()];
  first(changes(3, [1, 2], 2));
  const third = ask();
  second(changes(2, [1]));
  third(changes(4, [1, 2]));
  expect(cards()).toEqual([1, 2]);
});

test('a server that knows no versions is believed in all it sends, and asked for all again', () => {
  ask()({ result: { ...soups(1, 2).result, groups: [1, 2], version: 7 } });
  ask()(soups(2, 3));
  ask();
  expect([cards(), vi.mocked(vrel.request).mock.lastCall?.[1]]).toMatchObject([[2, 3], { since: 0 }]);
});

test('a session that has ended is left to the poll: the cards stay, and nobody is called offline', () => {
  const poll = vi.spyOn(vrel.app.polling, 'poll').mockReturnValue();
  app.show_connection_details = true;
  ask()(soups(1));
  ask()({ status: 401 });
  expect([poll.mock.calls.length, cards()]).toEqual([1, [1]]);
  expect($('.kesto-toaster').text()).not.toContain('offline');
});

test.each([
  ['is fetched again when they are older', 'sent', 'running', 2],
  ['stays when they tell the same', 'running', 'running', 1],
  ['stays when they show why it has left the list', 'finished', undefined, 1],
])('an open order that changes while its rows are on their way %s', async (_what, shown, listed, requests) => {
  const rows = (order_status: string) => ({ result: { orders: orderRows({ id_order_group: 1, order_status }) } });
  ask()(rows('sent'));
  const calls = fakeServers(() => [200, rows(shown)]);
  block.find('.station-card').trigger('click');
  onTestFinished(() => void block.find('.back-button').trigger('click'));
  ask()(listed ? rows(listed) : soups());
  await vi.advanceTimersByTimeAsync(100);
  expect(block.find('[data-amount]').attr('data-status')).toBe(shown);
  expect(calls).toHaveLength(requests);
});

test('whoever comes back from an order finds the list where they have left it', () => {
  ask()(soups(1));
  document.body.scrollTop = 500;
  block.find('.station-card').trigger('click');
  document.body.scrollTop = 0; // the order is shorter than the list
  block.find('.back-button').trigger('click');
  expect(document.body.scrollTop).toBe(500);
});

test('the second half of a double click on a card marks no word of the order, and later ones do', () => {
  ask()(soups(1));
  block.find('.station-card').trigger('click');
  onTestFinished(() => void block.find('.back-button').trigger('click'));
  const marks = () =>
    block.find('h2')[0].dispatchEvent(new MouseEvent('mousedown', { detail: 2, bubbles: true, cancelable: true }));
  expect([marks(), marks()]).toEqual([false, true]);
});

let cardNumber = 20;
const guest = (contact: object) => ({ USERNAME: '', USER_INFO: JSON.stringify({ RULEDATA: { contact } }) });

test.each([
  ['the name that a guest gave', [guest({ name: '<b>Lina' })], /A-21 <b>Lina 1× Soup/],
  [
    'the room that was asked for with it',
    [guest({ name: 'Lina', room_number: '14' })],
    /A-22 Room No. 14 Lina 1× Soup/,
  ],
  ['what was paid', [{ order_status: 'deleted', order_paid: 19 }, {}], /1 item · Paid 19.00 CHF 9.50 CHF/],
  ['which dish a cook has started', [{}, { order_status: 'running' }], /^ Pending.* 1× Soup 1× Soup Running 2 items/],
  [
    'once that all are started',
    [{ order_status: 'running' }, { order_status: 'running' }],
    /^ Running.* 2× Soup 2 items/,
  ],
  [
    'a record in the place of a remark',
    [{ order_comment: '[["",{"toString":0}]]' }],
    /A-26 Visitor 1× Soup \{"toString":0\}/,
  ],
  ['the beginning of a long remark', [{ order_comment: `[["","${'x'.repeat(20000)}"]]` }], /Soup x{300}… 1 item/],
  [
    'the beginning of many remarks',
    [{ order_comment: JSON.stringify(Array(900).fill(['', 'hot'])) }],
    /Soup (hot · ){10,60}\w*… 1 item/,
  ],
  [
    'that allergies are missing',
    [{ USER_INFO: JSON.stringify({ allergies: 'Nuts, '.repeat(60) }) }],
    /Allergies: (Nuts, )+\w*… Not all allergies fit here. Open the order. 1× Soup/,
  ],
  ['chosen allergies in words', [{ USER_INFO: '{"allergies":"n,m"}' }], /Allergies: Nuts, Milk 1× Soup/],
  [
    'allergies of the profile and of the order',
    [{ USER_INFO: '{"allergies":"n","RULEDATA":{"allergies":"m"}}' }],
    /Allergies: Nuts, Milk 1× Soup/,
  ],
  ['allergies that a plug-in has stored as a list', [{ USER_INFO: '{"allergies":["n","Soya"]}' }], /: Nuts, Soya 1×/],
  ['sums that came as texts', [{ order_tip: '2.00', order_paid: '0.00' }], /1× Soup 1 item 11.50 CHF/],
])('a card shows %s', (_what, rows, words) => {
  const values = { n: 'Nuts', m: 'Milk' };
  localCache.crm_custom_fields = { 1: { field_id: 'allergies', field_data: { type: 'list', values } } };
  const id_order_group = ++cardNumber;
  ask()({
    result: {
      orders: orderRows(...rows.map((row) => ({ ...row, id_order_group, order_number: `A-${id_order_group}` }))),
    },
  });
  const texts = block
    .find('.station-card *')
    .contents()
    .get()
    .filter(({ nodeType }) => nodeType === Node.TEXT_NODE);
  expect(
    texts
      .map(({ textContent }) => textContent)
      .join(' ')
      .replace(/\s+/g, ' '),
  ).toMatch(words);
});

test('a tag that is left open in the name of a dish ends with the name', () => {
  Object.assign(locales, { 11: { en: 'Soup <small>of the day' } });
  ask()({ result: { orders: orderRows({}, { order_value: '2' }) } });
  expect([block.find('small').first().text(), block.find('small b').length]).toEqual(['of the day', 0]);
});

test('an order that can’t be drawn keeps its number, and costs no other one its card', () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(vrel.station.helpers, 'getOrderTitle').mockImplementation((_id, { id_order_group }: any) =>
    id_order_group === 1 ? JSON.parse('') : 'Ana',
  );
  app.station_alert = true;
  ask()(soups(1, 2));
  expect([cards(), block.find('.station-card-title').text()]).toEqual([[1, 2], 'A-1Ana']);
});

test('a long list comes in parts, and stays in order when its cards come and go', () => {
  const all = Array.from({ length: 100 }, (_, place) => 100 + place);
  ask()(soups(...all));
  expect(cards().length).toBeLessThan(100);
  vi.advanceTimersByTime(100);
  expect(cards()).toEqual(all);

  const { result } = soups(99, ...all.slice(0, 50), ...all.slice(51));
  result.orders[2].order_value = '2'; // the bar's: it goes to the end
  ask()({ result });
  vi.advanceTimersByTime(100);
  expect(cards()).toEqual([99, ...all.slice(1, 50), ...all.slice(51), 100]);
});

test('cards keep their column while others come and go, unless one would stand much higher in another', () => {
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(3 * 21 * 16);
  onTestFinished(() => void vi.restoreAllMocks());
  board.show('open', block.empty());
  const columns = () =>
    $('.station-rail > div')
      .get()
      .map((column) => [...column.children].map((card) => Number(card.getAttribute('data-id'))));
  ask()(soups(1, 2, 3, 4, 5, 6, 7, 8, 9));
  expect(columns()).toEqual([
    [1, 4, 7],
    [2, 5, 8],
    [3, 6, 9],
  ]);
  ask()(soups(2, 3, 4, 5, 6, 7, 8, 9, 10));
  expect(columns()).toEqual([
    [4, 7, 10],
    [2, 5, 8],
    [3, 6, 9],
  ]);
  ask()(soups(2, 3, 5, 6, 8, 9));
  expect(columns()).toEqual([[8], [2, 5], [3, 6, 9]]);
});

test('a card that has just taken the place of another one opens only for a keyboard', () => {
  stackEntries();
  onTestFinished(() => {
    block.find('.back-button').trigger('click');
    vi.restoreAllMocks();
  });
  ask()(soups(1, 2));
  vi.advanceTimersByTime(100);
  ask()(soups(2));
  const [card] = block.find('.station-card');
  expect([press(card), press(card, 0)]).toEqual([false, true]);
  vi.advanceTimersByTime(400);
  expect(press(card)).toBe(true);
});

test('a wished time of today gets its date when the day is over', () => {
  vi.setSystemTime('2026-12-27T12:00:00Z');
  const reply = { result: { orders: orderRows({ order_value2: Date.parse('2026-12-27T17:00:00Z') / 1000 }) } };
  ask()(reply);
  const wished = () => block.find('.station-card-note').first().text().trim();
  expect(wished()).toBe('18:00');
  vi.setSystemTime('2026-12-27T23:30:00Z');
  ask()(reply);
  expect(wished()).toBe('27.12.2026 18:00');
});

test('a card tells by the platform’s clock how long its guest has waited, and goes on without news', () => {
  const now = time.timestamp.UTC() - 7 * 3600;
  const waiting = (minutes: number, row = {}) => ({ id_order_group: minutes, order_time: now - minutes * 60, ...row });
  const rows = [waiting(98), waiting(8), waiting(7, { order_value2: now + 3600 }), { id_order_group: 6 }];
  ask()({ result: { now, orders: orderRows(...rows) } });
  const waits = () =>
    $('.station-card')
      .get()
      .map((card) => $('time', card).text());
  expect(waits()).toEqual(['98 min', '8 min', '', '']);
  vi.advanceTimersByTime(130_000);
  expect(waits()).toEqual(['2 h', '10 min', '', '']);
});

let newest = 300;

test.each([
  [true, true, true, 1, 'New order A-301'],
  [true, false, true, 1, ''],
  [false, true, true, 0, 'New order A-303'],
  [true, false, false, 1, 'The browser has blocked the sound'],
])('with sound %s and popup %s, in a page that may play: %s', (station_sound, station_alert, mayPlay, tones, words) => {
  Object.assign(app, { station_sound, station_alert });
  Object.assign(sounds.players, { success: { paused: !mayPlay } });
  const play = vi.spyOn(sounds, 'play').mockClear().mockReturnValue();
  const reply = soups(++newest);
  ask()(reply);
  ask()(reply);
  expect(play).toHaveBeenCalledTimes(tones);
  expect($('.kesto-toaster').text()).toEqual(words && expect.stringContaining(words));
  vi.advanceTimersByTime(100);
  expect(heard().join()).toContain(`New order A-${newest}`);
});

test('an order that has come while the page was loading again rings, and those before it do not', async () => {
  const reload = () => {
    vi.resetModules();
    return load('alerts');
  };
  Object.assign(app, { station_sound: true, station_alert: true });
  const play = vi.spyOn(sounds, 'play').mockClear().mockReturnValue();
  const known = ++newest;
  ask()(soups(known));
  await reload();
  ask()(soups(known));
  expect(play).toHaveBeenCalledTimes(1);
  await reload();
  ask()(soups(known, ++newest));
  expect(play).toHaveBeenCalledTimes(2);
  expect($('.kesto-toaster').text()).toContain(`New order A-${newest}`);
});

test('a dish that is moved to this station while its order waits rings', () => {
  Object.assign(app, { station_sound: true });
  const play = vi.spyOn(sounds, 'play').mockClear().mockReturnValue();
  const isMine = vi.spyOn(vrel.station.helpers, 'isOrderAssignedToMe').mockReturnValue(false);
  const reply = soups(++newest);
  ask()(reply);
  expect(play).not.toHaveBeenCalled();
  isMine.mockRestore();
  ask()(reply);
  ask()(reply);
  expect(play).toHaveBeenCalledTimes(1);
});

test.each([
  ['a dish cancelled that a colleague has cancelled meanwhile', ['sent', 'deleted', 'finished'], '1', 1],
  ['an order open in which a colleague has taken up a dish again', ['sent', 'sent', 'running'], '2', 0],
  ['nothing undone when the servers don’t say what has changed', [], '2', 1],
])('Finish leaves %s', async (_what, statuses, lastId, completions) => {
  const drawn = orderRows({}, {}, { order_status: 'finished' });
  const newest = orderRows(...statuses.map((order_status) => ({ order_status })));
  const calls = fakeServers(() => [200, { result: { orders: newest } }]);
  requests.parts.finish.lines = Object.values(drawn);
  const done = vi.fn();
  window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON?.finish.button(drawn, drawn[1], done, []).trigger('click');
  await vi.advanceTimersByTimeAsync(100);
  const changes = (target: string) => calls.filter(({ url }) => url.endsWith(target));
  expect(changes('SetMultiple').map(({ fields }) => fields['ids[]'])).toEqual([lastId]);
  expect([changes('OrderGroups/Status/Set').length, done.mock.calls.length]).toEqual([completions, 1]);
});

test.each([
  ['participating', true],
  ['known to servers alone', true],
  ['granted', true],
  ['finished', false],
  ['denied', false],
])('Finish is offered for a dish that is %s: %s', (order_status, isOffered) => {
  const { condition } = window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON?.finish ?? {};
  const rows = orderRows({ order_status });
  expect(condition?.(rows, rows[1], {})).toBe(isOffered);
});

test('an app that still has its last library shows its orders, and lets staff finish them', () => {
  const { getStatus } = vrel.orders;
  onTestFinished(() => void Object.assign(vrel.orders, { getStatus }));
  Object.assign(vrel.orders, { getStatus: undefined });
  const rows = orderRows({ order_status: 'running' }, { order_status: 'storno' });
  ask()({ result: { orders: rows } });
  expect(block.text().replace(/\s+/g, ' ')).toMatch(/Running.* 1 item/);
  const { condition } = window.$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON?.finish ?? {};
  expect([1, 2].map((id) => condition?.({ [id]: rows[id] }, rows[id], {}))).toEqual([true, false]);
});

test('sales that come in renew the list, unless the line is down, and leave the rows that somebody is at', () => {
  const sales: any = vrel.platforms.station.modules.sales;
  fakeServers(() => null);
  sales.init(block);
  const list = vrel.qable.instances.sales;
  const renew = vi.spyOn(list, 'renew').mockReturnValue();
  const line = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  sales.getOrders();
  expect(renew).not.toHaveBeenCalled();
  line.mockRestore();
  sales.getOrders();
  const [isFree] = renew.mock.calls[0];
  const row = $('<div class="kesto-qable-row">').appendTo(list.table.container);
  expect([isFree(), row.addClass('is-unfolded') && isFree()]).toEqual([true, false]);

  // An installed app may still have its last library.
  Object.assign(list, { renew: undefined });
  const refresh = vi.spyOn(list, 'refresh').mockReturnValue();
  sales.getOrders();
  expect(refresh).toHaveBeenCalledOnce();
});
