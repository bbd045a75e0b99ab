import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Call, fakeServers } from '../../../../../journeys/support/unit/fake-servers';
import { heard } from '../../../../../journeys/support/unit/heard';
import { inTheKitchen, orderRows } from '../../../../../journeys/support/unit/order-rows';
import { runningApp } from '../../../../../journeys/support/unit/running-app';
import type { OrderRow } from '../../../../types/orders';

const { actions } = vrel.station;
const PICKS = 'localUser.storedComments';

beforeEach(() => {
  runningApp();
  inTheKitchen();
  vrel.storage.delete(PICKS);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(async () => {
  await repeats();
  vi.useRealTimers();
  vrel.modal.closeAll();
});

/** Until nothing is sent again. */
const repeats = () => vi.advanceTimersByTimeAsync(20_000);

/** Target and fields of each change. */
const changes = (calls: Call[]) =>
  calls
    .filter(({ url }) => /Station\//.test(url) && !url.endsWith('/Get'))
    .map(({ url, fields: { TEMP, $store, retryAmount, _, ...fields } }) => [url.split('Station/')[1], fields]);

const dialog = () => $('.vrelModal[aria-hidden="false"]');
const press = (word: string, within = dialog()) =>
  within
    .find('[role=button]')
    .filter((_index, { textContent }) => textContent.includes(word))
    .first()
    .trigger('click');
const message = () => $('.popup-classic .content').text();

test('a status is set, and then the guest is told and the order completed', async () => {
  const calls = fakeServers(({ url }) => (url.endsWith('SetMultiple') ? [200, { result: true }] : null));
  const reply = await new Promise((done) =>
    actions.setStatus(5, 'finished', 12, 'Enjoy', true, 12, done, { preventSameStatus: true }),
  );
  await vi.advanceTimersByTimeAsync(100);
  expect([reply, heard()]).toEqual([{ result: true }, ['Finished']]);
  expect(changes(calls)).toEqual([
    [
      'Orders/Status/SetMultiple',
      { 'ids[]': '5', newStatus: 'finished', oldStatus: '', preventSameStatus: '1', force: '' },
    ],
    ['Orders/Status/Inform', { id: '12', informText: 'Enjoy', informType: 'finished', informIfAllFinished: '1' }],
    ['OrderGroups/Status/Set', { status: 'finished', updateOrders: '1', force: '', id: '12' }],
  ]);
});

/** They may have turned to another one meanwhile. */
test.each<[string, [number, object] | undefined, number, string, number]>([
  ['SetMultiple', [200, { pdo_error: 1 }], 1, 'The status was not changed.Please try again.', 0],
  ['SetMultiple', [403, { error: '<b>No' }], 1, 'The status was not changed.<b>No', 0],
  ['Inform', undefined, 2, 'The guest was not informed.Or perhaps only the answer was lost.', 1],
  ['OrderGroups', [500, { error: 'SQL says' }], 2, 'The order was not closed.Or perhaps only the answer was lost.', 1],
])(
  'staff learn of which order %s has failed with %j after %i attempts',
  async (target, failure, attempts, words, callbacks) => {
    const calls = fakeServers(({ url }) => (url.includes(target) ? failure : [200, {}]));
    const done = vi.fn();
    loader.start();
    actions.setStatus([5], 'finished', 12, '', false, 12, done, { seen: Object.values(orderRows({})) });
    await repeats();
    expect(message()).toContain(`A-12: ${words}`);
    expect([done.mock.calls.length, loader.isShown(), $('.popup-classic').length]).toEqual([callbacks, false, 1]);
    expect(calls.filter(({ url }) => url.includes(target))).toHaveLength(attempts);
  },
);

test('an answer that stays out is asked for until staff know, as a repeat, and then the guest is told', async () => {
  let isCut = true;
  const calls = fakeServers(() => (isCut ? undefined : [200, {}]));
  const done = vi.fn();
  actions.setStatus([5], 'finished', 12, '', false, '', done);
  await repeats();
  isCut = false;
  press('Retry', $('.popup-classic'));
  await vi.waitFor(() => expect(changes(calls)).toHaveLength(4));
  const sent = calls.filter(({ url }) => url.includes('Status'));
  const marks = sent.map(({ fields }) => [fields._, 'retryAmount' in fields]);
  const [[first], , , [told]] = marks;
  expect(marks).toEqual([...Array(3).fill([first, true]), [told, true]]);
  expect([told === first, done.mock.calls.length, loader.isShown()]).toEqual([false, 1, false]);
});

test('a caller that deals with a failure is left alone with it', async () => {
  const calls = fakeServers(() => [500]);
  const failed = vi.fn();
  actions.setStatusExtension('sides', 5, 'sent', 'running', '', failed);
  await repeats();
  expect(failed).toHaveBeenCalledTimes(1);
  expect(changes(calls)[0][1]).toEqual({ name: 'sides', id: '5', status: 'running', oldStatus: 'sent' });
  expect(message()).toBe('');
});

test('a notice in own words needs texts by language, and German stands in for English', async () => {
  const calls = fakeServers();
  actions.customInform('u1', 'Hello' as any, { en: 'Ready' });
  await new Promise<void>((done) => actions.customInform('u1', { de: 'Hallo' }, { en: 'Ready' }, { a: 1 }, done));
  expect(changes(calls).map(([, fields]) => fields)).toEqual([
    { fb_uid: 'u1', 'title[de]': 'Hallo', 'title[en]': 'Hallo', 'text[en]': 'Ready', 'data[a]': '1' },
  ]);
});

test('a row is taken up with a comment, which is sent first and becomes a quick pick', async () => {
  const old = Array.from({ length: 10 }, (_, number) => `<i>${number}`);
  vrel.storage.set(PICKS, JSON.stringify(old));
  const calls = fakeServers();
  const row = orderRows({ order_comment: '[["Mira","hot",1,1]]' })[1];
  const done = vi.fn();
  actions.clarifyOrder(row, done);
  press('Running');
  press('<i>3');
  expect(dialog().find('textarea').val()).toBe('<i>3');
  dialog().find('textarea').val('<b>Ten</b>\nminutes');
  dialog().find('.createInsert').trigger('click');
  expect(row.order_status).toBe('sent');

  await vi.waitFor(() => expect(done).toHaveBeenCalled());
  expect(JSON.parse(row.order_comment)).toEqual([
    ['Mira', 'hot', 1, 1],
    ['kitchen', 'Ten\nminutes', expect.any(Number), 2],
  ]);
  expect(changes(calls)).toMatchObject([
    ['Orders/Comment/Set', { id: '1', comment: row.order_comment }],
    ['Orders/Status/SetMultiple', { newStatus: 'running', oldStatus: '' }],
    ['Orders/Status/Inform', { id: '12', informType: 'running', informText: '<b>Ten</b>\nminutes' }],
  ]);
  expect(row.order_status).toBe('running');
  expect(JSON.parse(vrel.storage.get(PICKS))).toEqual([...old.slice(1), '<b>Ten</b>\nminutes']);
});

test('a row is cancelled without a word', async () => {
  const calls = fakeServers();
  await new Promise<void>((done) => {
    actions.clarifyOrder(orderRows({})[1], done);
    press('Click to cancel');
    dialog().find('[role=switch]').trigger('click');
    dialog().find('.createInsert').trigger('click');
  });
  expect(changes(calls)).toMatchObject([['Orders/Status/SetMultiple', { newStatus: 'deleted' }]]);
});

test('a quick pick is deleted by its menu, and the last one takes their title along', () => {
  vrel.storage.set(PICKS, '["Sold out","Twice","Sold out"]');
  actions.setComment(orderRows({})[1]);
  for (const left of ['["Twice"]', '[]']) {
    dialog().find('.badge').first().trigger('contextmenu');
    press('Delete', $('body'));
    expect(vrel.storage.get(PICKS)).toBe(left);
  }
  expect(dialog().text()).not.toContain(label('last_comments'));
});

test('the edit dialog offers each row the one thing that can be done to it', async () => {
  const orders = orderRows({ order_status: 'finished' }, { order_status: 'deleted' }, { order_status: null });
  const calls = fakeServers(() => [200, { result: { orders } }]);
  const changed = vi.fn();
  actions.editOrder(orders, changed);
  await vi.waitFor(() => expect(dialog().find('[data-amount] .kesto-btn').text()).toBe('CancelRestoreRestore'));
  press('Restore');
  await vi.waitFor(() => expect(changed).toHaveBeenCalled());
  expect(changes(calls)[0][1]).toMatchObject({ 'ids[]': '2', newStatus: 'sent', oldStatus: 'deleted' });
});

test('who may, blocks a customer by what is known of them, after a question', async () => {
  const calls = fakeServers();
  const USER_INFO = '{"displayName":"<b>Eve","phoneNumber":"1","email":"eve@example.com"}';
  const offered = (perms: object) => {
    vrel.modal.closeAll();
    app.station_perms = { perms: JSON.stringify(perms) };
    actions.orderHelp(orderRows({ USER_INFO })[1]);
    return dialog().find('.kesto-station-block-actions').text().trim();
  };
  expect(offered({})).toBe('');
  expect(offered({ perm_allowBlock: 1 })).toBe('Block account Block phone number');
  expect(dialog().find('.vrelModal-header').text()).toContain('<b>Eve');
  for (const word of ['Block account', 'Back', 'Block phone', 'Confirm']) press(word);
  await vi.waitFor(() => expect(dialog()).toHaveLength(0));
  expect(changes(calls)).toEqual([['Block', { info: USER_INFO, orderGroupId: '12', type: 'phoneNumber' }]]);
});

/** Writes on a row, and cancels it. */
const cancel = (row: OrderRow, reason: string) => {
  actions.clarifyOrder(row);
  press('Click to cancel');
  dialog().find('textarea').val(reason);
  dialog().find('.createInsert').trigger('click');
};

const remark = (row: OrderRow, text: string) => {
  actions.setComment(row);
  dialog().find('textarea').val(text);
  dialog().find('.createInsert').trigger('click');
};

/** Keeps a soup of an order, whose status may be refused. It has its own way to store an "&". */
function keepRow(values: Partial<OrderRow> = {}, mayChange = () => true, delay = 0) {
  const kept = orderRows(values)[1];
  const calls = fakeServers(({ url, fields }) => {
    if (url.endsWith('Comment/Set')) kept.order_comment = fields.comment.replace(/&(?!amp;)/g, '&amp;');
    if (url.endsWith('SetMultiple') && !mayChange()) return [403, { error: 'No' }];
    return [200, { result: { orders: { 1: { ...kept } } } }, delay];
  });
  return { kept, calls, texts: () => JSON.parse(kept.order_comment).map(([, text]: string[]) => text) };
}

test('a comment and those of colleagues leave each other in place, also when they are written at the same moment', async () => {
  const { kept, texts } = keepRow({ order_comment: '[["bar","No nuts",1,2]]' });
  cancel(orderRows({})[1], 'Sold out');
  await vi.waitFor(() => expect(texts()).toEqual(['No nuts', 'Sold out']));
  kept.order_comment = '[["bar","No nuts",1,2],["desk","Table 3",2,2]]';
  await repeats();
  expect(texts()).toEqual(['No nuts', 'Table 3', 'Sold out']);
});

test('a cancellation that was refused and is tried again writes its reason once', async () => {
  globalThis.username = 'Grill & Bar';
  let mayChange = false;
  const { texts } = keepRow({}, () => mayChange);
  const row = orderRows({})[1];
  cancel(row, 'No fish & chips');
  await repeats();
  expect(row.order_status).toBe('sent');
  mayChange = true;
  cancel(row, 'No fish & chips');
  await repeats();
  expect([row.order_status, texts()]).toEqual(['deleted', ['No fish &amp; chips']]);
});

test('what a colleague has settled meanwhile stays so', async () => {
  const { calls } = keepRow({ order_status: 'finished' });
  const row = orderRows({})[1];
  cancel(row, 'Sold out');
  await repeats();
  expect(changes(calls)).toEqual([]);
  expect([row.order_status, message()]).toEqual(['finished', expect.stringContaining('not changed')]);
});

test.each([
  ['only what a colleague has left', ['sent', 'deleted', 'finished'], ['1'], 1],
  ['no order that is open again', ['finished', 'sent', 'running'], ['2'], 0],
  ['nothing when all is settled', ['storno', 'deleted', 'finished'], [], 0],
])('a repeat that staff ask for finishes %s', async (_what, statuses, lastId, completions) => {
  let isCut = true;
  const newest = orderRows(...statuses.map((order_status) => ({ order_status })));
  const calls = fakeServers(() => (isCut ? undefined : [200, { result: { orders: newest } }]));
  const seen = Object.values(orderRows({}, {}, { order_status: 'finished' }));
  actions.setStatus([1, 2], 'finished', 12, '', true, 12, () => {}, { seen });
  await repeats();
  isCut = false;
  const sent = calls.length;
  press('Retry', $('.popup-classic'));
  await repeats();
  const changed = calls.slice(sent).filter(({ url }) => url.endsWith('SetMultiple'));
  expect(changed.map(({ fields }) => fields['ids[]'])).toEqual(lastId);
  expect(calls.filter(({ url }) => url.endsWith('OrderGroups/Status/Set'))).toHaveLength(completions);
});

test('an order that a colleague has taken up again is not completed by a repeat', async () => {
  const orders = orderRows({ order_status: 'finished' });
  const calls = fakeServers(({ url }) => (url.includes('OrderGroups') ? undefined : [200, { result: { orders } }]));
  actions.setStatus([1], 'finished', '', '', false, 12);
  await repeats();
  orders[1].order_status = 'running';
  press('Retry', $('.popup-classic'));
  await repeats();
  expect(calls.filter(({ url }) => url.includes('OrderGroups'))).toHaveLength(2);
  expect(loader.isShown()).toBe(false);
});

test.each([
  ['a reason', cancel],
  ['a remark that a plug-in asks for', remark],
])('on a slow line, %s joins what a colleague has written meanwhile', async (_what, write) => {
  const orders = orderRows({ order_comment: '[["bar","No nuts",1,2]]' });
  const calls = fakeServers(({ url }) => [200, { result: { orders } }, url.endsWith('/Get') ? 4000 : 0]);
  write(orderRows({})[1], 'Sold out');
  expect(loader.isShown()).toBe(true);
  await repeats();
  const comment = expect.stringMatching(/No nuts.*Sold out/);
  expect(changes(calls)[0]).toEqual(['Orders/Comment/Set', { id: '1', comment }]);
  expect(loader.isShown()).toBe(false);
});

test('two remarks within one answer of a slow line both stay', async () => {
  vi.useFakeTimers(); // remarks are told apart by their time
  const { texts } = keepRow({}, () => true, 3000);
  const row = orderRows({})[1];
  remark(row, 'Nut allergy');
  await vi.advanceTimersByTimeAsync(1000);
  remark(row, 'No onions');
  await repeats();
  expect(texts().sort()).toEqual(['No onions', 'Nut allergy']);
});

test.each([
  ['leaves what a colleague has cancelled since the order was drawn', true, 'finished', '1', 1],
  ['restores what staff see in a list, whatever a closed order has shown', false, 'sent', '3', 0],
])('a repeat for a plug-in %s', async (_what, isOpen, status, lastId, completions) => {
  let isCut = false;
  let orders = orderRows({}, {}, {}, {});
  const calls = fakeServers(() => (isCut ? undefined : [200, { result: { orders } }]));
  const view = $('<div>').appendTo('body');
  actions.displayOrder(orders, view);
  await repeats();
  if (!isOpen) view.remove();
  isCut = true;
  actions.setStatus([1, 2, 3], status, '', '', false, isOpen ? 12 : '');
  await repeats();
  isCut = false;
  vrel.basket.badStatuses.push('no_show');
  orders = orderRows({}, { order_status: 'deleted' }, { order_status: 'no_show' }, {});
  press('Retry', $('.popup-classic'));
  await repeats();
  vrel.basket.badStatuses.pop();
  view.remove();
  const changed = calls.filter(({ url }) => url.endsWith('SetMultiple'));
  expect(changed.at(-1)?.fields['ids[]']).toBe(lastId);
  expect(calls.filter(({ url }) => url.endsWith('OrderGroups/Status/Set'))).toHaveLength(completions);
});

test('a plug-in may change its row before a lost status is repeated', async () => {
  const orders = orderRows({ order_status: 'finished' });
  let attempts = 0;
  const calls = fakeServers(({ url }) =>
    url.endsWith('SetMultiple') && !attempts++ ? undefined : [200, { result: { orders } }],
  );
  const view = $('<div>').appendTo('body');
  const click = (row: OrderRow) => {
    row.order_status = 'running';
    actions.setStatus(row.id_order, 'running');
  };
  actions.displayOrder(orders, view, false, '', '', [{ title: 'Again', click }]);
  await repeats();
  press('Again', view);
  await repeats();
  view.remove();
  expect([changes(calls).length, message()]).toEqual([2, '']);
});

test('a plug-in may change a row twice in one drawing, also when the second answer is lost', async () => {
  const orders = orderRows({});
  const second = vi.fn();
  let attempts = 0;
  fakeServers(({ url, fields }) => {
    const isChange = url.endsWith('SetMultiple');
    if (isChange && attempts++ === 1) return undefined;
    if (isChange) orders[1].order_status = fields.newStatus as OrderRow['order_status'];
    return [200, { result: { orders } }];
  });
  const view = $('<div>').appendTo('body');
  actions.displayOrder(structuredClone(orders), view);
  await repeats();
  actions.setStatus(1, 'finished', '', '', false, '', () => actions.setStatus(1, 'sent', '', '', false, '', second));
  await repeats();
  view.remove();
  expect([second.mock.calls.length, orders[1].order_status]).toEqual([1, 'sent']);
});

test('a comment that is lost is told of, and the status changes all the same', async () => {
  fakeServers(({ url }) => (url.endsWith('Comment/Set') ? [500] : [200, {}]));
  const row = orderRows({})[1];
  actions.clarifyOrder(row);
  press('Running');
  dialog().find('textarea').val('Ten minutes');
  dialog().find('.createInsert').trigger('click');
  await vi.waitFor(() => expect(row.order_status).toBe('running'));
  await repeats();
  expect([message(), loader.isShown()]).toEqual([expect.stringContaining(label('station_comment_lost')), false]);
  expect(row.order_comment).toBeFalsy();
});

test('a block that is refused is told of, and can be tried again', async () => {
  fakeServers(() => [403, { error: 'Not allowed' }]);
  app.station_perms = { perms: '{"perm_allowBlock":1}' };
  actions.orderHelp(orderRows({ USER_INFO: '{"phoneNumber":"1"}' })[1]);
  for (const word of ['Block phone', 'Confirm']) press(word);
  await vi.waitFor(() => expect(message()).toBe(`${label('station_block_lost')}Not allowed`));
  expect([dialog().text(), loader.isShown()]).toEqual([expect.stringContaining('Confirm'), false]);
});

test('a block that ends when its dialog has been closed leaves the next one open', async () => {
  const calls = fakeServers();
  app.station_perms = { perms: '{"perm_allowBlock":1}' };
  actions.orderHelp(orderRows({ USER_INFO: '{"phoneNumber":"1"}' })[1]);
  for (const word of ['Block phone', 'Confirm', 'Cancel']) press(word);
  const next = vrel.modal.new('Comment');
  await repeats();
  expect([changes(calls).length, dialog().is(next)]).toEqual([1, true]);
});

test('cancel steps run in turn, and one may call it all off', () => {
  const log: string[] = [];
  const step = (name: string) => (next: () => void) => log.push(name) && next();
  actions.onCancelArray('', () => log.push('none'));
  actions.onCancelArray([step('one'), null, step('unreached')], () => log.push('done'));
  actions.onCancelArray([() => log.push('refused'), step('unreached')], () => log.push('unreached'));
  expect(log).toEqual(['none', 'one', 'done', 'refused']);
});

test.each([
  ['0', '0', '0'],
  ['12', '11', '9+'],
  [undefined, '9', '9'],
])('a counter of %s is lowered to %s', (before, real, shown) => {
  vrel.storage.set('dashboard-counter.a"b', 10);
  const button = $('<a class="station-head-btn">').attr({ 'data-key': 'a"b', 'data-real-amount': before });
  button.appendTo(document.body);
  actions.reduceDashboardAmount('a"b');
  expect([button.attr('data-real-amount'), button.attr('data-amount')]).toEqual([real, shown]);
});
