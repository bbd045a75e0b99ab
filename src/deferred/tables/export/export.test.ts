import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { clearTables, fakeTables, pagedTable, settle } from '../../../../journeys/support/unit/paged-tables';
import { files } from '../../ui/files/store';
import type { NewFile } from '../../ui/files/upload';
import type { Structure, TableLook } from '../definition';
import { Renderer } from '../renderer';
import { exportHelpers, toExcel, toPrint } from '.';

const { getData, getDataByQable } = exportHelpers;

/** 15 January 2026, 10:30 in Zurich. */
const MOMENT = 1768469400;
const LINES = { dish: { type: 'text', label: 'Dish' }, price: { type: 'cash', qable_export_label: 'Net' } };

function tableOf(structure: Structure, rows: Record<string, any>, args: TableLook = {}): Renderer {
  const table = new Renderer($('<div>').appendTo(document.body), '', '', '', '', '', true, true, '', args);
  const order = Object.keys(rows).reverse();
  Object.assign(table, { ORM: 'sales', checkable: true, ownTable: [rows, structure, '', '', order] });
  table.createHeader(structure);
  table.put(rows, order);
  return table;
}

const shown = (columns: Structure): Structure =>
  Object.fromEntries(Object.entries(columns).map(([key, column]) => [key, { qable: true, ...column }]));
const dialog = (): JQuery => $('.vrelModal:not([data-success])').last();
const press = (words: string): void =>
  [...dialog().find('.kesto-btn, .kesto-ele-box')].find((button) => button.textContent?.includes(words))?.click();
const switchOn = (option: string): void =>
  void dialog().find(`[data-col="${option}"] [role="switch"]`).trigger('click');
const entries = (selector = ''): string[] =>
  [...dialog().find(`.kesto-ele-checklist [data-value]${selector}`)].map((entry) => entry.dataset.value as string);
const parse = (markup: string): Document => new DOMParser().parseFromString(markup, 'text/html');
const linesOf = (markup: string): string[][] =>
  [...parse(markup).querySelectorAll('tr')].map((line) => [...line.cells].map((cell) => cell.textContent ?? ''));

/** What stands on paper. A simulated page opens no windows, so that it is printed from a frame. */
const printed = (): string => $('#kesto-print-frame').contents().find('#print-main-container').html();

/** Presses "Continue", and returns what is uploaded. */
function exported(): NewFile {
  const upload = vi.spyOn(files, 'upload').mockImplementation(() => {});
  press('Continue');
  vi.advanceTimersByTime(500);
  return upload.mock.lastCall?.[0] as NewFile;
}

beforeEach(() => {
  vi.useFakeTimers();
  timezone = 'Europe/Zurich';
  qk_currency = 'CHF';
  locales['9'] = { en: 'a<table><tbody><tr><td>b</td></tr></tbody></table><div class="displayNone">-</div>c' };
});

afterEach(() => {
  vrel.modal.closeAll(true);
  $('.kesto-qable-container').parent().remove();
  vi.useRealTimers();
  vi.restoreAllMocks();
  delete window.$KESTO_REGISTER_QABLE_TYPE;
});

test.each<[column: object, value: unknown, forFile: string, withMarkup?: RegExp]>([
  [{ type: 'text', qable_onValue: { a: '<i>A</i>' } }, 'a', 'a'],
  [{ type: 'select', values: { a: 'canceled' }, qable_colors: { a: 'button-red' } }, 'a', 'Canceled'],
  [{ type: 'textarea' }, ' a<br><b>', ' a\n&lt;b&gt;', /^ a<br>&lt;b&gt;$/],
  [{ type: 'textarea', tiny: true }, '<p style="color: red">a</p>\n<section><p>b</p></section>\n<p>c</p>', 'a\nb\nc'],
  [{ type: 'textarea', localize: 1 }, 9, 'a\nb\nc'],
  [{ type: 'textarea', tiny: true }, '<img src="https://tracker.example/x.png">', ''],
  [{ type: 'date' }, MOMENT, '15.01.2026'],
  [{ type: 'datetime' }, MOMENT, ' 15.01.2026 10:30'],
  [{ type: 'timestamp' }, MOMENT, '15.01.2026'],
  [{ type: 'timestamp', with_time: 1 }, MOMENT, ' 15.01.2026 10:30'],
  [{ type: 'croppie' }, "a'.png", "<img src='a&#39;.png' />"],
  [{ type: 'signature' }, '', ''],
  [{ type: 'signature' }, 'javascript:x', 'javascript:x', /^<img /],
  [{ type: 'upload' }, '["/a","/b"]', "<a href='/a'>/a</a><br><a href='/b'>/b</a>", /vrel-form-existing-value/],
  [{ type: 'rows', values: { rows: { data: LINES } } }, [{ dish: '<', price: 1 }], '&lt;<br>1.00 CHF', /rows-entry/],
  [
    { type: 'join', join_to: 'g', join_output: ['name'], join_structure: { cols: { name: { type: 'text' } } } },
    7,
    '&lt;Mira&gt;\n',
    /Mira&gt;<br>$/,
  ],
  [{ type: 'without_formatter' }, '<b>', '&lt;b&gt;'],
])('a value of %j is made fit for a file', (column, value, forFile, withMarkup) => {
  localCache.sales = [{ 1: { a: value, g_name: '<Mira>' }, 2: { deleted: '1' } }, { a: column }] as any;
  const table = Object.assign(new Renderer(), { ORM: 'sales', head_structure: { a: column } });
  expect(getDataByQable(table, ['a'])).toEqual({ 1: { a: forFile } });
  if (withMarkup) expect(vrel.ele.div('', getDataByQable(table, ['a'], [1], true)[1].a).html()).toMatch(withMarkup);
});

test('references reach into json and joined columns, and a failing formatter costs one value', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  kesto_register_qable_type('broken', () => JSON.parse('{'));
  const structure = { line: { type: 'json', jsonData: LINES }, bad: { type: 'broken' }, n: { type: 'text' } };
  const table = tableOf(structure, { 1: {}, 2: { line: '{"price":1000}', g_name: '<b>', n: 3 } });
  table.disableCurrency = true;
  const references = ['line:price', '$join$g_name', 'bad', 'unknown', 'n'];
  expect(getDataByQable(table, references, [2, 9], '', '', { n: 'tax' })).toEqual({
    2: { 'line:price': '1,000.00 ', $join$g_name: '&lt;b&gt;', bad: '', n: '3.000 ' },
  });
  expect(table).toMatchObject({ disableCurrency: false, disableOnValue: false, override_head_structure: null });
});

test("a single value needs no table, and the caller's function for its type comes first", () => {
  kesto_register_qable_type('broken', () => JSON.parse('{'));
  expect(getData(5, { type: 'cash' })).toBe('5.00 CHF');
  expect(getData(5, { type: 'cash' }, { cash: (value) => `${value}.-` })).toBe('5.-');
  expect(getData(5, { type: 'cash', no_currency: true }, { cash: () => JSON.parse('{') })).toBe('5.00 ');
  expect(getData('<b>', { type: 'broken' })).toBe('&lt;b&gt;');
});

test('the chooser lists shown columns first, and the special ones follow their option', () => {
  const structure = {
    hidden: { type: 'text' },
    ...shown({
      line: { type: 'json', jsonData: LINES },
      guest: { type: 'join', join_to: 'guests', join_alias: 'g', join_output: 'name' },
      dishes: { type: 'rows' },
    }),
  };
  toExcel(tableOf(structure, {}));
  expect(entries()).toEqual(['line:dish', 'line:price', 'guest', '$join$g_name', 'dishes', 'hidden']);
  expect(entries('[data-active="1"]')).toEqual(['line:dish', 'line:price', 'guest']);
  switchOn('rows');
  switchOn('currency');
  expect(entries('[data-active="1"]')).toContain('dishes');
  dialog().find('[data-value="$join$g_name"]').trigger('click');
  expect(linesOf(exported().file as string)).toEqual([['Dish', 'Net', 'table_guest', 'G name', 'table_dishes']]);
});

test("a table's preselection is checked in place of the shown columns", () => {
  const structure = { ...shown({ a: {}, b: {} }), hidden: {} };
  toExcel(tableOf(structure, {}, { export_preselection: ['b', 'hidden'] }), true);
  expect(entries('[data-active="1"]')).toEqual(['b', 'hidden']);
});

test.each<[column: object, value: unknown, text: string, kind: string, number: string | null, format: string]>([
  [{ type: 'cash' }, 1234.5, '1234.50 ', 'n', '1234.5', '1033;0;0.00'],
  [{ type: 'number' }, '0791234567', '0791234567', 'n', null, '1033;0;@'],
  [{ type: 'text', mysql_type: 'INT(11)' }, -3, '-3', 'n', '-3', '1033;0;0'],
  [{ type: 'cash', qable_export_xls_format: 's' }, 1, '1.00 ', 's', null, '1033;0;@'],
  [{ type: 'text' }, '=1+1', '=1+1', 's', null, '1033;0;@'],
  [
    { type: 'text', tiny: 1 },
    '<p>a</p><table><tr><td>=1+1</td></tr></table>',
    'a&nbsp;-&nbsp;=1+1',
    's',
    null,
    '1033;0;@',
  ],
  [{ type: 'link' }, 'a.ch', ' <a href="http://a.ch">http://a.ch</a>', 's', null, '1033;0;@'],
  [{ type: 'image' }, 'file://far/away', '', 's', null, '1033;0;@'],
  [{ type: 'image' }, '//far/away/p.png', '<img src="http://far/away/p.png">', 's', null, '1033;0;@'],
  [{ type: 'date' }, '05.03.2024', '03.05.2024', 'd', '45356', '1033;1031;TT.MM.JJJJ'],
  [{ type: 'date' }, '', '', 's', null, '1033;0;@'],
  [{ type: 'datetime' }, MOMENT, ' 15.01.2026 10:30', 's', '46037.4375', '1033;1031;TT.MM.JJJJ HH:MM'],
  [{ type: 'timestamp' }, MOMENT, '15.01.2026', 's', '46037', '1033;1031;TT.MM.JJJJ'],
  [{ type: 'list', values: { a: 'ü', b: 'Ü' } }, 'a,b', '&uuml;&nbsp;-&nbsp;Ü', 's', null, '1033;0;@'],
  [{ type: 'join', qable_export: true }, 1, '&lt;ready&gt;', 's', null, '1033;0;@'],
])('a spreadsheet is told what a cell of %j holds', (column, value, text, kind, number, format) => {
  toExcel(tableOf(shown({ a: column }), { 1: { a: value, a_qable_export: '<ready>' } }), true);
  const file = exported().file as string;
  const cell = parse(file).querySelector('td') as HTMLElement;
  expect(file).toContain(`>${text}</td>`);
  expect(['data-t', 'x:num', 'sdval', 'sdnum'].map((name) => cell.getAttribute(name))).toEqual([
    kind,
    number,
    number,
    format,
  ]);
});

test('ticked rows are exported in the order of the screen, with the options and a line for each element of a list', () => {
  const types = { tags: 'text', part: 'number', amount: 'cash', at: 'datetime', tint: 'color' };
  const structure = shown(Object.fromEntries(Object.entries(types).map(([key, type]) => [key, { type }])));
  const [first, last] = [
    { tags: ['a', '<b>'], part: [3, 4], amount: 2, at: MOMENT },
    { tags: 'cd', amount: 1, tint: '#1f7a5a' },
  ];
  const rows = { 1: first, 2: { amount: 9 }, 3: last };
  const table = tableOf(structure, rows, { exportOptions: { clone: ['tags', 'part'] } });
  table.container.find('.kesto-qable-row:not([data-id="2"]) > .checkable').trigger('click');
  toExcel(table, '');
  switchOn('currency');
  switchOn('convertDatetimeToDate');
  const { file, type, onSuccess, extension, name } = exported();
  expect([type, extension, name]).toEqual(['string', '.xls', 'sales']);
  expect(linesOf(file as string).slice(1)).toEqual([
    ['cd', '', '1.00 CHF', '', '#1f7a5a'],
    ['a', '3', '2.00 CHF', ' 15.01.2026', ''],
    ['<b>', '4', '0', ' 15.01.2026', ''],
  ]);
  expect((file as string).match(/#e8e8e8/g)).toHaveLength(2);
  expect(table.isExporting).toBe(false);
  onSuccess('https://files.example/sales.xls');
  expect(dialog().text()).toContain('Export successful');
  expect(dialog().find('[data-link]').attr('data-link')).toBe('https://files.example/sales.xls');
});

test('a table whose owner brings the rows exports those that it shows', () => {
  const table = Object.assign(tableOf(shown({ a: {} }), { 1: { a: 'x' } }), { ORM: false, ownTable: null });
  toExcel(table, true);
  expect(linesOf(exported().file as string)[1]).toEqual(['x']);
});

test("a list's export asks for the pages that it lacks", async () => {
  onTestFinished(clearTables);
  fakeTables(45);
  const paged = await pagedTable({ list: true, excel: 1 });
  paged.table.container.find('> .btns [title="Export"]').trigger('click');
  await settle();
  expect([paged.rows().length, linesOf(exported().file as string).slice(1).length]).toEqual([20, 45]);
});

test("a list's export has the rows that a refresh has brought", async () => {
  onTestFinished(clearTables);
  const { next } = fakeTables(1);
  const paged = await pagedTable({ list: true, excel: 1 });
  for (let replies = 0; replies < 2; replies++)
    next.push([200, { sales: [{ 9: { name: 'new' } }, {}, '', '', [9]], count: { result: 1 } }]);
  paged.renew(() => true);
  await settle();
  paged.table.container.find('> .btns [title="Export"]').trigger('click');
  await settle();
  expect(linesOf(exported().file as string).slice(1)).toEqual([['new']]);
});

test('a table that is drawn again behind the question is still exported as a whole', async () => {
  onTestFinished(clearTables);
  fakeTables(45);
  const { table, frame } = await pagedTable({ checkable: 1, excel: 1 });
  table.container.find('.kesto-qable-head > .checkable').trigger('click');
  toExcel(table);
  frame.remove();
  await pagedTable({ checkable: 1, excel: 1 });
  press('Export all data');
  await settle(1000);
  expect(linesOf(exported().file as string).slice(1)).toHaveLength(45);
});

test('a failed upload says so', () => {
  toExcel(tableOf(shown({ a: {} }), {}), true);
  (exported().onError as () => void)();
  expect(dialog().text()).toContain('Upload failed');
});

test('with all boxes ticked it asks which rows are meant; paper lists them by id, with their currency', () => {
  const printer = vi.spyOn(vrel.print, 'container').mockReturnValue(window); // as a plug-in may bring one
  const structure = shown({ a: { type: 'cash', label: 'Amount', qable_export_label: 'Net' } });
  const table = tableOf(structure, { 1: { a: 1000 }, 2: { a: '<b>' } });
  table.container.find('.kesto-qable-head > .checkable').trigger('click');
  toPrint(table);
  press('Export selection (2)');
  press('Print');
  expect(linesOf(printer.mock.lastCall?.[2] as string)).toEqual([['Amount'], ['1,000.00 CHF'], ['<b>']]);
});

test('a rich text brings neither a style sheet nor, hidden in one, a handler onto paper', () => {
  const a = 'Hi<style>< loading="lazy"/style>< loading="lazy"img src=x onerror=alert(1)></style>';
  toPrint(tableOf(shown({ a: { type: 'text', tiny: 1 } }), { 1: { a } }));
  press('Print');
  expect(parse(printed()).querySelector('td')?.innerHTML).toBe('Hi');
});

test('what is printed shortly after something else takes nothing from it', () => {
  $('iframe').remove();
  for (const words of ['one', 'two']) vrel.print.container(null, null, words);
  const frames = $<HTMLIFrameElement>('iframe').get();
  const prints = frames.map(({ contentWindow }) => vi.spyOn(contentWindow as Window, 'print').mockReturnValue());
  vi.advanceTimersByTime(2000);
  expect([prints.map(({ mock }) => mock.calls.length), printed()]).toEqual([[1, 1], 'two']);
});
