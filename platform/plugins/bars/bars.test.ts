import { expect, onTestFinished, test, vi } from 'vitest';
import './bars.js';

const entry = (vrel.play.methods.bars as Record<string, any>).bottom_bar_orders;
const shown = (part: string) => [...$(`.guest-order-${part}`)].map((element) => element.textContent);

function order(...statuses: (string | null)[]): void {
  const row = { id_order_group: 7, order_value: 1, order_readable_name: '<b>Soup</b>', save_menu_price: '9.50' };
  orders = { 5: { 7: { ...statuses.map((order_status) => ({ ...row, order_status })) } as any } };
  entry.setCounters();
}

qk_currency = 'CHF';

entry.click_bottom_bar_orders();

test.each<[rows: (string | null)[], heading: string, total: string[], amounts: string[], pending: number]>([
  [['sent', 'sent'], 'Pending', ['19.00 CHF'], ['2×'], 1],
  [['sent', 'finished'], 'Running', ['19.00 CHF'], ['2×'], 1],
  [['storno', 'finished'], 'Finished', ['9.50 CHF'], ['1×', '1×'], 0],
  [['deleted', 'sent'], 'Pending', ['9.50 CHF'], ['1×', '1×'], 1],
  [['deleted'], 'Canceled', [], ['1×'], 0],
  [[null], 'Denied', [], ['1×'], 0],
])(
  'an order with the rows %j is "%s", also in an app with its last library',
  (statuses, heading, total, amounts, pending) => {
    const { getStatus } = vrel.orders;
    onTestFinished(() => void Object.assign(vrel.orders, { getStatus }));
    for (const known of [getStatus, undefined]) {
      Object.assign(vrel.orders, { getStatus: known });
      order(...statuses);
      expect([shown('head h3'), shown('total'), shown('amount')]).toEqual([[heading], total, amounts]);
      expect(shown('name div')[0]).toBe('<b>Soup</b>');
      expect(vrel.play.properties.bars.bars.pending_counter).toBe(pending);
    }
  },
);

test('an order at another member of a group shows its stored name, and its sum without a currency', () => {
  localCache.articles = { 1: { menu_name: 1 } } as any;
  locales = { 1: { en: 'Loaf' } };
  const row = {
    id_order_group: 7,
    order_value: 1,
    order_readable_name: 'Soup',
    order_status: 'sent',
    save_menu_price: 9.5,
  };
  const seenAt = (host: string) => {
    fqdn = host;
    orders = { 5: { 7: { 1: { ...row, _host: 'harbour_example' } as any } } };
    entry.setCounters();
    return [...shown('name div'), ...shown('total')];
  };
  expect(['harbour.example', 'bakery.example'].map(seenAt)).toEqual([
    ['Loaf', '9.50 CHF'],
    ['Soup', '9.50 '],
  ]);
});

test('an order names the member of the group that makes it, and asks for the name once', async () => {
  vi.spyOn(vrel.app, 'isApp').mockReturnValue('com.vrelhaven.oldtown');
  const get = vi.spyOn(vrel.firebase.database.prototype, 'get');
  onTestFinished(() => void vi.restoreAllMocks());
  get.mockImplementation((_path, _mode, _event, tell: any) => queueMicrotask(() => tell('', 'Mill')));
  const row: any = { id_order_group: 7, order_number: 'B-7', order_status: 'sent', _host: 'mill_example' };
  orders = { 5: { 7: { 1: row } } };
  entry.setCounters();
  entry.setCounters();
  await Promise.resolve();
  expect([shown('number'), get.mock.calls.map(([path]) => path)]).toEqual([
    ['Mill · B-7'],
    ['whitelabel/com_vrelhaven_mill/qk_app_name'],
  ]);
});

test('the first news of an order names its member, though the guest has only just gone on to another', () => {
  vi.spyOn(vrel.app, 'isApp').mockReturnValue('com.vrelhaven.oldtown');
  const get = vi.spyOn(vrel.firebase.database.prototype, 'get').mockReturnValue(undefined as any);
  onTestFinished(() => void vi.restoreAllMocks());
  fqdn = 'stall.example';
  orders = { 5: { 7: { 1: { id_order_group: 7, order_status: 'sent', _host: 'stall_example' } as any } } };
  entry.setCounters();
  expect(get).not.toHaveBeenCalled();
  fqdn = 'oldtown.example';
  for (const hear of window.$KESTO_REGISTER_CONTENT_READY_PERSISTENT ?? []) hear();
  expect(get.mock.calls.map(([path]) => path)).toEqual(['whitelabel/com_vrelhaven_stall/qk_app_name']);
});

test.each([
  ['before the payment', 9.5, false],
  ['after it', 19, true],
])('guests are sent to the staff for the money of a dish that was cancelled %s', (_, order_paid, isTold) => {
  const row = { id_order_group: 7, order_value: 1, save_menu_price: '9.50', order_paid };
  const rows: any = { 1: { ...row, order_status: 'sent' }, 2: { ...row, order_status: 'deleted' } };
  orders = { 5: { 7: rows } };
  entry.setCounters();
  expect(shown('paid')).toEqual(isTold ? [expect.stringContaining('ask the staff about a refund')] : []);
});

test('an order whose payment was left for later says so, unless it is canceled', () => {
  const row = { id_order_group: 7, order_number: 'A-7', order_payment_open: 1 };
  const numberOf = (order_status: string) => {
    orders = { 5: { 7: { 1: { ...row, order_status } as any } } };
    entry.setCounters();
    return shown('number');
  };
  expect(['sent', 'deleted'].map(numberOf)).toEqual([['A-7 · Not paid'], ['A-7']]);
});

test('a card tells what was ordered, where it goes, and how to pay what is still open', () => {
  localCache.articles = {};
  fqdn = 'harbour.example';
  const row = { id_order_group: 7, order_number: 'A-7', order_value: 1, order_readable_name: 'Soup', order_tip: 2 };
  const bill = { save_menu_price: '9.50', order_status: 'sent', order_payment_open: 1 };
  const comments = JSON.stringify([
    ['', 'No <b>salt</b>', 1767260100, 1],
    ['Kitchen', 'Sure', 1767260200, 2],
  ]);
  const seenIn = (place: object) => {
    const lines = [
      { order_comment: comments },
      { order_ingredients: 'large', order_value2: 1767348000 },
      { order_ingredients: 'small' },
      { save_menu_price: '9.51' },
    ];
    orders = { 5: { 7: lines.map((line) => ({ ...row, ...bill, ...place, ...line })) as any } };
    entry.setCounters();
    return shown('number')[0];
  };
  const passing = (RULEDATA: object) => ({ USER_INFO: JSON.stringify({ RULEDATA }) });
  expect([passing({ table: { no: 12 } }), passing({ contact: { room_number: 4 } }), { seat: '9' }].map(seenIn)).toEqual(
    ['A-7 · Table 12 · Not paid', 'A-7 · Room 4 · Not paid', 'A-7 · Room 9 · Not paid'],
  );
  // Not everybody sends their order with the app.
  const odd = { order_comment: '[["",{"toString":0}]]', ...passing({ table: { no: { toString: 0 } } }) };
  orders = {
    5: { 7: [{ ...row, ...bill, ...odd }] as any, 8: [{ ...row, id_order_group: 8, order_number: 'A-8' }] as any },
  };
  entry.setCounters();
  expect([shown('number'), shown('wishes')]).toEqual([
    ['A-7 · Table {"toString":0} · Not paid', 'A-8'],
    ['{"toString":0}'],
  ]);
  seenIn({ seat: '9' });
  expect([shown('line'), shown('tip'), shown('total')]).toEqual([
    ['1×SoupNo <b>salt</b>Sure', '1×Soup02.01.2026 10:00 · Large', '2×Soup'],
    ['Tip2.00 CHF'],
    ['40.01 CHF'],
  ]);

  const pay = vi.fn();
  kesto_register_function('order_rules', 'wayToPay', () => !pay.mock.calls.length && pay);
  entry.setCounters();
  $('.guest-order > .kesto-btn')[0].focus();
  entry.setCounters();
  $(document.activeElement as Element).trigger('click');
  pay.mock.lastCall?.[0]();
  expect([shown('number'), $('.guest-order > .kesto-btn').length]).toEqual([['A-7 · Room 9 · Paid'], 0]);
});

test('what is finished is told once on any page, and no more when the list has shown it', () => {
  let order_value2 = 0;
  const toldWhen = (...statuses: string[]) => {
    $('.kesto-toasts').remove();
    const row = { id_order_group: 8, order_number: 'A-8', order_value: 1, order_value2 };
    orders = {
      5: { 8: statuses.map((order_status, index) => ({ ...row, id_order: 80 + index, order_status })) as any },
    };
    entry.setCounters();
    return $('.kesto-toast-title').text();
  };
  toldWhen('sent', 'sent');
  expect(toldWhen('finished', 'finished')).toBe(''); // the open list shows it
  vrel.modal.closeAll();
  const steps = [
    ['finished', 'finished'],
    ['sent', 'running'],
    ['finished', 'running'],
    ['finished', 'finished'],
  ];
  expect([...steps, steps[3]].map((statuses) => toldWhen(...statuses))).toEqual(['', '', '', 'A-8: Finished', '']);

  // Weeks later it is no news any more, but the answer to a request is.
  const toldLater = (status: string, days: number) => {
    toldWhen('sent', 'running');
    vi.setSystemTime(Date.now() + days * 24 * 60 * 60_000);
    return toldWhen(status, status);
  };
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const told = [toldLater('finished', 14), toldLater('finished', 0.5), toldLater('granted', 14)];
  order_value2 = Date.now() / 1000 + 14 * 24 * 60 * 60;
  told.push(toldLater('finished', 14));
  expect(told).toEqual(['', 'A-8: Finished', 'A-8: Granted', 'A-8: Finished']);
  entry.click_bottom_bar_orders();
});

test('an answer of the staff is told once, on a page that its guest looks at', () => {
  vrel.modal.closeAll();
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  onTestFinished(() => {
    isHidden.mockRestore();
    entry.click_bottom_bar_orders();
  });
  const toldWhen = (id_order: number, order_status: string, ...order_told: string[]) => {
    $('.kesto-toasts').remove();
    const row = { id_order, id_order_group: id_order, order_number: 'A-9', order_value: 1, order_status };
    orders = { 5: { [id_order]: { [id_order]: { ...row, order_told } as any } } };
    entry.setCounters();
    return $('.kesto-toast-title').text();
  };
  const [later, again] = ['In 20 minutes', 'And 10 more'];
  expect([toldWhen(91, 'running', later), toldWhen(92, 'sent')]).toEqual(['', '']); // the first is older than this device
  isHidden.mockReturnValue(true);
  expect(toldWhen(92, 'running', later)).toBe('');
  isHidden.mockReturnValue(false);
  expect([1, 2].map(() => toldWhen(92, 'running', later))).toEqual(['A-9: In 20 minutes', '']);
  expect(toldWhen(92, 'finished', later, again)).toBe('A-9: Finished');

  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  toldWhen(93, 'sent');
  vi.setSystemTime(Date.now() + 14 * 24 * 60 * 60_000);
  expect(toldWhen(93, 'running', later)).toBe('');
});

test('an order that is found when it is over is told, unless the device has heard of its end', () => {
  vrel.modal.closeAll();
  onTestFinished(() => entry.click_bottom_bar_orders());
  const found = (id_order_group: number, order_status?: string) => {
    $('.kesto-toasts').remove();
    const row: any = { id_order: id_order_group, id_order_group, order_number: 'A-6', order_value: 1, order_status };
    orders = { 5: { [id_order_group]: { [id_order_group]: row } } };
    entry.setCounters();
    const before = $('.kesto-toast-title').text();
    window.$KESTO_REGISTER_ON_ORDER_SENT?.bottom_bar_orders({ id_order_group, id_orders: [row] });
    return [before, $('.kesto-toast-title').text()];
  };
  expect([found(61, 'finished'), found(61, 'finished')]).toEqual([
    ['', 'A-6: Finished'],
    ['', ''],
  ]);
  expect([found(62, 'sent'), found(62, 'finished'), found(62, 'finished')]).toEqual([
    ['', ''],
    ['A-6: Finished', 'A-6: Finished'],
    ['', ''],
  ]);
  found(64); // it has only just been sent, and its status is still on its way
  expect($('.guest-orders-dropped')).toHaveLength(0);
  found(63, 'deleted');
  expect($('.popup-classic .guest-orders-dropped')).toHaveLength(1);
  $('.popup-classic .kesto-btn').trigger('click');
});

test('on any page guests are told once of what they wait for in vain, and why', () => {
  const reason = { order_comment: JSON.stringify([['Kitchen', 'Sold out', 1767260100, 2]]) };
  const toldWhen = (id_order: number, order_status: string | null, more = {}) => {
    const row: any = {
      id_order,
      id_order_group: 7,
      order_value: 1,
      order_readable_name: 'Soup',
      order_status,
      ...more,
    };
    orders = { 5: { 7: { [id_order]: row } } };
    entry.setCounters();
    return $('.popup-classic .guest-orders-dropped').text();
  };
  expect([toldWhen(1, 'sent'), toldWhen(1, 'deleted')]).toEqual(['', '']); // the open list shows it
  vrel.modal.closeAll();
  expect([toldWhen(1, 'deleted'), toldWhen(2, 'deleted')]).toEqual(['', '']); // the second is older than this device

  const elsewhere = { _host: 'elsewhere_example' };
  expect(toldWhen(1, 'sent', elsewhere)).toBe('');
  expect(toldWhen(1, null, elsewhere)).toBe('1×SoupDenied');
  expect(toldWhen(1, null, { ...elsewhere, ...reason })).toBe('1×SoupDeniedSold out');
  expect(toldWhen(1, 'running', elsewhere)).toBe(''); // a slip of the staff
  expect(toldWhen(1, 'deleted', elsewhere)).toBe('1×SoupCanceled');
  vrel.modal.closeAll(); // unread
  expect(toldWhen(1, 'deleted', elsewhere)).toBe('1×SoupCanceled');
  $('.popup-classic .kesto-btn').trigger('click');
  expect(toldWhen(1, 'deleted', elsewhere)).toBe('');
});

test('those who listen hear each change once, whatever ids the members of a group have', () => {
  vrel.modal.closeAll();
  $('.popup-classic').remove();
  const say = vi.spyOn(vrel, 'say').mockReturnValue();
  onTestFinished(() => say.mockRestore());
  const saidWhen = (order_status: string) => {
    const row = { id_order_group: 70, order_value: 1 };
    const here = { ...row, id_order: 71, order_number: 'A-1', order_status, _host: 'harbour_example' };
    const there = { ...row, id_order: 72, order_number: 'B-1', order_status: 'finished', _host: 'bakery_example' };
    orders = { 5: { 70: { 71: here } }, 6: { 70: { 72: there } } } as any;
    say.mockClear();
    entry.setCounters();
    return say.mock.calls.flat();
  };
  expect(['sent', 'sent', 'running', 'running'].map(saidWhen)).toEqual([[], [], ['A-1: Running'], []]);
  expect(saidWhen('deleted')).toEqual([]); // the message says it
  expect($('.guest-orders-dropped')).toHaveLength(1);
});

test("a tab that comes back tells guests, and leaves a station's orders alone", () => {
  const keep = vi.spyOn(vrel.storage, 'set');
  onTestFinished(() => {
    app.station_enabled = false;
    keep.mockRestore();
  });
  orders = {};
  const kept = [false, true].map((isStation) => {
    keep.mockClear();
    app.station_enabled = isStation;
    document.dispatchEvent(new Event('visibilitychange'));
    return keep.mock.calls.length;
  });
  expect(kept).toEqual([1, 0]);
});

test('a change draws no order while the list is closed', () => {
  $('.guest-orders').remove();
  const draw = vi.spyOn(vrel.ele, 'div');
  order('sent');
  expect(draw).not.toHaveBeenCalled();
  expect(vrel.play.properties.bars.bars.pending_counter).toBe(1);
});
