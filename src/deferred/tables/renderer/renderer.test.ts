import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fillRow, type Rows } from '../../rows/cached-rows';
import type { Structure, TableColumn, TableLook } from '../definition';
import { Renderer } from '.';
import { fitWidth } from './fit-width';

const shown = (columns: Structure): Structure =>
  Object.fromEntries(Object.entries(columns).map(([key, column]) => [key, { type: 'text', qable: 1, ...column }]));

function tableOf(columns: Structure, look: TableLook = {}, rows: Rows = {}): Renderer {
  const parent = $('<div>').appendTo(document.body);
  const table = new Renderer(parent, '', look.can_exceed, '', '', '', look.print, '', '', {
    'overflow-y': false,
    ...look,
  });
  const { checkable, buttons, buttons_size = 2, every_row, disable_columns } = look;
  Object.assign(table, { ORM: 'sales', checkable, buttons, buttons_size, every_row, disable_columns });
  table.createHeader(shown(columns));
  table.put(rows);
  return table;
}

const ids = (): string[] =>
  $('.kesto-qable-row')
    .get()
    .map((row) => row.dataset.id as string);
const row = (id: unknown): JQuery => $(`.kesto-qable-row[data-id="${id}"]`);
const value = (id: unknown, key: string): JQuery => row(id).find(`[data-key="${key}"]`);
const titles = (): string[] =>
  $('.kesto-qable-head > [data-col]')
    .get()
    .map((cell) => cell.dataset.col as string);

beforeEach(() => {
  window.innerWidth = 1280;
  qk_currency = 'CHF';
});
afterEach(() => {
  $(document.body).empty();
  vi.restoreAllMocks();
});

test('the header orders and sizes its columns, and the first one stays', () => {
  const table = tableOf(
    {
      b: { qable_size: '1-5', qable_order_index: '2', qable_sort: false },
      inset: { qable_put: 'b' },
      a: { qable_size: 5, label: '{"en":"Name"}' },
      hidden: { qable: false },
      off: {},
    },
    { checkable: 1, disable_columns: ['off'], override_sizes: { a: 2 } },
    { 1: { a: 'x', b: 'y', inset: 'z' } },
  );
  table.createHeader(shown({ other: {} }));
  const widths = (line: JQuery): string[] =>
    line
      .children()
      .get()
      .map((cell) => cell.style.width);

  expect(titles()).toEqual(['a', 'b']);
  expect(table.head_final).toEqual(['inset', 'a', 'b']);
  expect([widths($('.kesto-qable-head')), widths(row(1))]).toEqual(Array(2).fill(['58px', '232px', '174px']));
  expect([table.totalPx, row(1)[0].style.width]).toEqual([480, '480px']);
  expect($('.kesto-qable-head').text()).toBe('Nametable_b');
  expect($('.sort-disabled').data('col')).toBe('b');
  expect(row(1).find('.has-multiple').text()).toBe('yz');
});

test.each<[number, TableLook, boolean]>([
  [992, {}, true],
  [991, {}, false],
  [1280, { list: true }, false],
  [1280, { list: 'one-column' }, true],
  [1280, { pixel: false }, false],
])('at %i px, with %j, cells have a width in px: %s', (width, look, hasPixels) => {
  window.innerWidth = width;
  tableOf({ a: {} }, look, { 1: { a: 'x' } });
  expect([!!row(1).children()[0].style.width, !row(1).hasClass('with-max')]).toEqual([hasPixels, hasPixels]);
});

test.each<[TableLook, string]>([
  [{}, '232px'],
  [{ classic: true }, '300px'],
])('in text of twice the size, a column of %j is twice as wide', (look, width) => {
  document.documentElement.style.fontSize = '32px';
  tableOf({ a: {} }, look, { 1: { a: 'x' } });
  document.documentElement.style.fontSize = '';
  expect(row(1).children()[0].style.width).toBe(width);
});

test('header and rows follow the width of the window, and keep their ticks', async () => {
  vi.spyOn(HTMLElement.prototype, 'getClientRects').mockReturnValue([1] as unknown as DOMRectList);
  const table = tableOf({ a: {}, b: {} }, { checkable: 1, shrink: 1 }, { 1: { a: 'x' }, 2: { a: 'y' } });
  const resize = (width: number): void => {
    window.innerWidth = width;
    table.parent?.css('width', width);
    window.dispatchEvent(new Event('resize'));
  };
  const widths = () =>
    [$('.kesto-qable-head')[0], row(1)[0]].map(({ children }) => (children[1] as HTMLElement).style.width);
  row(2).find('.checkable').trigger('click');
  resize(1240);
  await expect.poll(widths).toEqual(['100px', '100px']);
  expect(table.container.children().first().is('.kesto-qable-head')).toBe(true);
  resize(390);
  await expect.poll(widths).toEqual(['', '']);
  expect([row(1).find('[data-place="name"]').text(), table.getChecked()]).toEqual(['table_ax', ['2']]);
});

test('a header that is drawn anew stands above the note of an empty table', () => {
  const table = tableOf({ a: {} });
  table.container.append('<div class="kesto-qable-note">No results</div>');
  table.removeHeader();
  table.createHeader(shown({ a: {} }));
  expect(table.container.children().last().text()).toBe('No results');
});

test('cells that pass twelve twelfths start a new line, and "auto" pushes the buttons to the end', () => {
  const look = { can_exceed: 1, buttons: { go: { label: 'Go' } }, buttons_size: 'auto' };
  tableOf({ a: { qable_size: 5 }, b: { qable_size: 5 }, c: { qable_size: '7-5' } }, look, { 1: {} });
  expect($('.exceeded').data('col')).toBe('c');
  expect($('.kesto-qable-buttons').is('.col-md-2.col-md-push-2')).toBe(true);
});

test.each<[string, TableColumn, unknown, string]>([
  ['a badge', { qable_colors: { ok: 'button-green' } }, 'ok', '[data-key] > .badge.button-green'],
  ['nothing to show', { qable_hide_on_null: 1, style: 'color:red', style_onValue: 1 }, '', '.displayNone:not([style])'],
  ['a style', { style: 'color:red', style_onValue: 1 }, 'x', '[style*="red"]'],
  ['an icon', { qable_icon: 'ion-eye', qable_icon_class: 'on' }, 'x', '.with-icon > .ion-eye.on'],
  ['an icon of a zero', { qable_icon: 'ion-eye', qable_icon_class: 'on' }, '0', '.ion-eye:not(.on)'],
  ['markup of an unknown type', { type: 'other' }, '<b>x</b>', '[data-key]:not(:empty):not(:has(b))'],
  ['a value to edit', { edit: 1, col: 'real' }, 'x', '[data-editable="1"][data-real-key="real"][data-id="1"]'],
  ['a value not to edit', { edit: 1, qable_edit: false }, 'x', '[data-editable="0"]'],
])('a cell shows %s', (_name, column, stored, selector) => {
  tableOf({ a: column }, {}, { 1: { a: stored } });
  expect(row(1).find(selector)).toHaveLength(1);
});

test('a wide table is one for screen readers, with its order and what each value belongs to', () => {
  const rolesIn = (line: JQuery): (string | null)[] =>
    [line[0], ...line.children()].map((part) => part.getAttribute('role'));
  const table = tableOf({ a: {}, b: { edit: 1, label: 'Paid' } }, { checkable: 1 }, { 1: { b: 'x' }, 2: {}, 3: ['x'] });
  Object.assign(table, { sort_by: 'a', sort_type: 'DESC' }).sort();
  expect(table.container.attr('role')).toBe('table');
  expect(rolesIn($('.kesto-qable-head'))).toEqual(['row', 'cell', 'columnheader', 'columnheader']);
  expect(rolesIn(row(1))).toEqual(['row', 'cell', 'cell', 'cell']);
  expect(rolesIn(row(3))).toEqual(['row', 'cell']);
  expect($('[aria-sort="descending"]').data('col')).toBe('a');
  expect([1, 2].map((id) => value(id, 'b').attr('aria-label'))).toEqual(['Paid: x', 'Paid']);

  window.innerWidth = 400;
  vi.spyOn(table.container[0], 'getClientRects').mockReturnValue([{}] as unknown as DOMRectList);
  fitWidth(table);
  expect([rolesIn(row(1)).some(Boolean), table.container.attr('role')]).toEqual([false, undefined]);
});

test('a formatter that throws costs one cell, and leaves the next its own column', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const table = tableOf({ a: { type: 'broken' }, b: { qable_cut_after: 1 } });
  table.form_types.broken = () => {
    table.override_head_structure = {};
    throw new Error('no');
  };
  table.put({ 1: { a: 'x', b: 'yz' } });
  expect(row(1).text()).toBe('y...');
});

test('a row with records in the place of texts shows them, and leaves the next its cells', () => {
  const wish = { type: 'select', values: { a: 'yes' }, qable_colors: { a: 'button-green' } };
  tableOf({ wish }, {}, { 1: { wish: [{ toString: 0 }] }, 2: { wish: 'a' } });
  expect([value(1, 'wish').text(), value(2, 'wish').text()]).toEqual(['[{"toString":0}]', 'Yes']);
});

test('rows come in the given order and once; "rerender" draws one again in its place', () => {
  const table = tableOf({ a: {} });
  table.put({ 7: { a: 'seven' }, 3: { a: 'three' } }, [7, 7, 'gone', 3]);
  row(7).addClass('rerender');
  table.put({ 3: { a: 'no' }, 7: ['listed'], 9: {} });
  expect([ids(), $('.kesto-qable-row').text()]).toEqual([['7', '3', '9'], 'listedthree']);
});

test('a row follows its shown values, also new ones, and keeps its tick; not once it is gone', async () => {
  const [values, every_row] = [{ a: 'x', other: 1 } as Record<string, unknown>, vi.fn()];
  const table = tableOf({ a: {}, b: {} }, { checkable: 1, every_row }, { 1: values });
  row(1).find('.checkable').trigger('click');
  values.other = 2;
  await new Promise((done) => setTimeout(done));
  expect(every_row).toHaveBeenCalledTimes(1);

  fillRow(values, { b: 'new' });
  await expect.poll(() => row(1).text()).toBe('xnew');
  expect([table.getChecked(), row(1).find('.checkable i').attr('class')]).toEqual([['1'], icon.checkbox2_checked]);

  table.parent?.empty();
  values.a = 'late';
  await new Promise((done) => setTimeout(done));
  expect(every_row).toHaveBeenCalledTimes(2);
});

test('a localized text is drawn by its type, also after an edit in one language or the first in another', async () => {
  locales = { 5: { de: 'Alt' } };
  tableOf({ a: { localize: 1 } }, {}, { 1: { a: 5 } });
  fillRow(locales[5], { en: '<b>New</b>' });
  await expect.poll(() => value(1, 'a').find('b').text()).toBe('New');
  locales[5].en = 'Newer';
  await expect.poll(() => value(1, 'a').text()).toBe('Newer');
});

test('ticks switch the buttons that need them; rows that come while all are ticked come ticked', () => {
  const table = tableOf({ a: {} }, { checkable: 1, print: 1 });
  const bulk = $('<a class="checkable disabled button-grey" data-checkable-class="button-red">').appendTo(
    table.parent as JQuery,
  );
  const state = () => [
    bulk.attr('class'),
    bulk.attr('data-n'),
    $('.requires-selection.disabled').attr('aria-disabled'),
  ];

  expect(state()[2]).toBe('true');
  $('.kesto-qable-head .checkable').trigger('click');
  expect(state()).toEqual(['checkable button-red', '0', undefined]);
  table.put({ 1: {}, 2: {} }, [2, 1]);
  expect([table.getChecked(), bulk.attr('data-n')]).toEqual([['2', '1'], '2']);
  $('.kesto-qable-head .checkable').trigger('click');
  expect([table.getChecked(), state()]).toEqual([[], ['checkable button-grey disabled', undefined, 'true']]);
  row(1).find('.checkable').trigger('click');
  expect($('.kesto-qable-head .checkable > i').attr('aria-checked')).toBe('mixed');
});

test('a table that its owner puts into the page by itself hears its clicks too', () => {
  const table = Object.assign(new Renderer(), { checkable: true });
  table.createHeader(shown({ a: {} }));
  table.put({ 1: {}, 2: {} });
  table.container.appendTo(document.body);
  row(2).find('.checkable').trigger('click');
  expect(table.getChecked()).toEqual(['2']);
});

test('a list of buttons stays its owner’s, and gaps in it cost no other button', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const buttons: Record<string, any> = { go: { label: 'Go' } };
  const table = tableOf({ a: {} });
  table.setButtons(buttons);
  buttons.stop = { label: 'Stop' };
  table.put({ 2: {} });
  expect(row(2).find('.kesto-btn').text()).toBe('GoStop');
  table.setButtons({ ...buttons, gone: undefined as any });
  table.put({ 3: {} });
  expect([row(3).find('.kesto-btn').text(), error.mock.calls.length]).toEqual(['GoStop', 1]);
  error.mockRestore();
});

test('who ticks all rows but one finds no other one ticked later', () => {
  const table = tableOf({ a: {} }, { checkable: 1 }, { 1: {}, 2: {} });
  $('.kesto-qable-head .checkable').trigger('click');
  row(2).find('.checkable').trigger('click');
  row(2).remove();
  table.put({ 2: {}, 3: {} }, [2, 3]);
  expect(table.getChecked()).toEqual(['1']);
});

test('a very long list has all its rows at once, to be ticked and sorted, and their cells soon', async () => {
  const rows = Object.fromEntries(Array.from({ length: 201 }, (_row, id) => [id, { a: id }]));
  vi.spyOn(screen, 'height', 'get').mockReturnValue(200);
  const table = tableOf({ a: { type: 'number' } }, { checkable: 1 }, rows);
  expect([row(0).text(), row(200).text()]).toEqual(['0', '']);

  $('.kesto-qable-head .checkable').trigger('click');
  Object.assign(table, { sort_by: 'a', sort_type: 'DESC' }).sort();
  expect([ids()[0], row(200).text(), table.getChecked().length]).toEqual(['200', '200', 201]);
  await expect
    .poll(() => $('.kesto-qable-row > .checkable > [aria-checked="true"]').length, { timeout: 10_000 })
    .toBe(201);
});

test.each<[string, unknown[], number[]]>([
  ['text', ['b', '10', 'A', '9', null, 'Ä', 'ä'], [4, 1, 3, 2, 5, 6, 0]],
  ['cash', ['105', 28, '', "1'250.50", '3,5', '3.4'], [2, 5, 4, 1, 0, 3]],
  ['tax', ['2', '1,234', '0,5'], [2, 1, 0]],
  ['date', ['05.03.2024', '28.02.2024', 1709300000, '2023-12-31'], [3, 1, 2, 0]],
  ['datetime', [{ date: 1000 }, '999', '01.01.1970 0:10'], [2, 1, 0]],
  ['time', ['10:00', '9:30', 3600], [2, 1, 0]],
  ['number', [1, 1, 0], [2, 0, 1]],
])('a column of the type %s is sorted by what it means', (type, values, order) => {
  const table = tableOf({ a: { type } }, {}, { ...values.map((a, id) => (id % 2 ? [a] : { a })) } as unknown as Rows);
  Object.assign(table, { sort_by: 'a', sort_type: 'ASC' }).sort();
  expect(ids().map(Number)).toEqual(order);
  Object.assign(table, { sort_type: 'DESC' }).sort();
  expect(ids().map(Number).reverse()).toEqual(order);
  expect($('.sorting-desc:not(.sorting-asc)').data('col')).toBe('a');
});

test('row buttons heed their conditions and roles, and a click may draw them again', () => {
  globalThis.$roles = ['cook'];
  const click = vi.fn((_id, _row, _button, redraw, values) => {
    values.isDone = true;
    redraw();
  });
  const buttons = {
    head: { type: 'title', label: 'Do' },
    done: { id: 'done', condition: (_id: string, values: any) => (values.isDone ? 0 : undefined), click },
    boss: { id: 'boss', roles: ['boss'], html: (id: string) => `No. ${id}` },
    cook: { id: 'cook', roles: ['boss', 'cook'] },
  };
  tableOf({ a: {} }, { buttons }, { 4: {} });
  expect($('.kesto-qable-buttons .disabled').text()).toBe('No. 4');
  $('[data-id="done"]').trigger('click');
  expect([click.mock.calls[0][0], click.mock.calls[0][1][0]]).toEqual(['4', row(4)[0]]);
  expect(
    $('.kesto-qable-buttons')
      .children()
      .get()
      .map(({ dataset }) => dataset.id),
  ).toEqual([undefined, 'boss', 'cook']);
  globalThis.$roles = undefined;
});

test.each<[Structure, names: string[]]>([
  [{ id: { type: 'id' }, order: { type: 'guestOrder' }, guest: {} }, ['Go: Mia', 'Go: A-2']],
  [{ id: { type: 'id' }, order: { type: 'guestOrder' } }, ['Go: A-1', 'Go: A-2']],
  [{ id: { type: 'id' } }, ['Go: 1', 'Go: 2']],
])('who only hears a row button learns of which row it is: %j', (columns, names) => {
  const rows = { 1: { id: 1, guest: 'Mia', order: 'A-1' }, 2: { id: 2, guest: '', order: 'A-2' } };
  tableOf(columns, { buttons: { go: { html: () => '<img alt="Go">' } } }, rows);
  const buttons = $('.kesto-qable-buttons > .kesto-btn').get();
  expect(buttons.map((button) => button.getAttribute('aria-label'))).toEqual(names);
});

test('on a phone each cell has its title, and a tap unfolds what the two lines leave out', () => {
  window.innerWidth = 390;
  const columns = { id: { type: 'id' }, sum: { type: 'cash' }, name: {}, mail: { qable_put: 'name' } };
  tableOf(columns, {}, { 1: {} });
  const places = row(1).children('.has-label').get();
  expect(places.map(({ dataset }) => dataset.place)).toEqual([undefined, 'amount', 'name', 'detail']);
  value(1, 'name').trigger('click');
  expect(row(1).find('.kesto-qable-more').attr('aria-expanded')).toBe('true');
});

test.each([
  ['id', ['2024.12.0005', '2025.01.0002', '1.234.567']],
  ['number', [9, '12,50', "1'250"]],
  ['tax', ['0,125', '1,234', 2]],
  ['duration', ['0:45', 3600, '1:30', '1:45']],
  ['date', ['24.12.2023', 1704067200, '2024-03-06']],
])('values of the type "%s" sort by what they stand for, however they are written', (type, values) => {
  const rows = Object.fromEntries(values.map((value, index) => [9 - index, { a: value }]));
  const table = tableOf({ a: { type } }, {}, rows);
  Object.assign(table, { sort_by: 'a', sort_type: 'ASC' }).sort();
  expect(ids()).toEqual(values.map((_value, index) => String(9 - index)));
});

test('statistics show the latest figures; what a server sends is text, and a failing format costs its figure', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  kesto_register_qable_statistic('tips', 'Tips', '', '', 'kesto-icon-star', 'price');
  kesto_register_qable_statistic('broken', 'Broken', '', '', '', () => JSON.parse('{'));
  const table = tableOf({});
  table.createStatistics({ count: 1 });
  table.createStatistics({
    result: 3,
    revenue: 1500.5,
    amount: 0,
    payout: "1'500,50",
    rating: null,
    tips: 1500.5,
    broken: 1,
    other: '<b>',
  });
  const tiles = table.container.prev().children().get();
  expect(tiles.map((tile) => tile.textContent)).toEqual([
    'Revenue1,500.50 CHF',
    'Value0',
    'Payout1,500.50 CHF',
    'RatingN/A',
    'Tips1500.50 CHF',
    'Broken',
    '<b>',
  ]);
});
