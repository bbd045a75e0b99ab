import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../../journeys/support/unit/fake-servers';
import { drawn, formOf } from '../../../../../journeys/support/unit/forms';
import type { Column, Columns } from '../../definition';

declare let localCache: Record<string, any>;

const ROWS = {
  7: { name: 'Mira Keller', email: 'm@example.com', stays: '3' },
  8: { name: 'Tom <b>Eva</b>', email: '' },
};
const cols = { name: { type: 'text', label: 'Name' }, email: { label: 'E-mail' } };
const GUEST = { type: 'join', join_to: 'guests', join_output: ['name', 'email'], join_structure: { cols } };

beforeEach(() => {
  vi.useFakeTimers();
  localCache = {};
  localForms = {};
});

afterEach(() => void vi.useRealTimers());

/** Questions stay open until the test answers them. */
function joinOf(column: Column = {}, stored?: unknown, others: Columns = {}) {
  const asked: { fields: any; answer(rows?: object): void }[] = [];
  $.ajaxTransport('+*', ({ url, data }) => {
    if (!isOpen || !url?.includes('RFT')) return;
    const fields = Object.fromEntries(new URLSearchParams(String(data)));
    const send = (_headers: unknown, complete: any): void => {
      const reply = (rows: object) => ({ text: JSON.stringify({ [fields.A]: [rows, {}, 'c', ''] }) });
      const answer = (rows?: object) =>
        rows ? complete(200, 'ok', reply(rows), 'content-type: application/json') : complete(0, 'error');
      asked.push({ fields: { ...fields, F: JSON.parse(fields.F) }, answer });
    };
    return { send, abort() {} };
  });
  let isOpen = true;
  const options = { orm_name: 'visits', edit_id: 5, ...(stored ? { data: { guest: stored } } : {}) };
  const made = formOf({ name: {}, guest: { ...GUEST, ...column }, ...others }, options);
  made.form.save_container.on('removed', () => {
    isOpen = false;
  });
  const block = made.block('guest');
  return {
    ...made,
    asked,
    block,
    value: () => made.values()?.guest,
    words: (part: string) => Array.from(block.find(`${part} .vrel-form-join-value`), (cell) => cell.textContent),
    press: (name: string, place = 0) =>
      block
        .find('.kesto-btn')
        .filter((_index, button) => button.textContent?.trim() === name)
        .eq(place)
        .trigger('click'),
    async search(...texts: string[]) {
      for (const text of texts) made.type('guest', text);
      await vi.advanceTimersByTimeAsync(800);
    },
  };
}

const [LIST, CHOSEN] = ['.vrel-form-join-search-results', '.vrel-form-join-search-result-selected'];

test('a pause sends one search with its filters; a row is chosen, given up and chosen again', async () => {
  const join = joinOf({ join_filters: { town: 'Bern', like: 'eval:search + "%"' } });
  await join.search('m', 'mi');
  await join.search('mir', 'mi');
  expect(join.asked.map(({ fields }) => fields)).toMatchObject([
    { A: 'guests', SourceORM: 'visits', F: { search: 'mi', filters: { town: 'Bern', like: 'mi%' } } },
  ]);
  join.asked[0].answer(ROWS);
  expect([join.words(LIST), join.value()]).toEqual([['Mira Keller', 'm@example.com', 'Tom <b>Eva</b>', ''], null]);

  join.press('Choose', 1);
  expect([join.value(), join.words(LIST)]).toEqual(['8', []]);
  join.press('Change');
  expect(join.value()).toBeNull();
  join.press('Choose');
  expect(join.value()).toBe('8');
});

test('only the newest search draws, and none over an emptied box or a choice', async () => {
  const join = joinOf();
  await join.search('t');
  await join.search('m');
  join.asked[1].answer({ 7: ROWS[7] });
  join.asked[0].answer({ 8: ROWS[8] });
  expect(join.words(LIST)[0]).toBe('Mira Keller');

  join.type('guest', 'mi');
  join.press('Choose');
  await vi.advanceTimersByTimeAsync(800);
  expect(join.asked).toHaveLength(2);

  join.press('Change');
  await join.search('e');
  join.type('guest', '');
  join.asked[2].answer(ROWS);
  expect(join.block.find(LIST).children()).toHaveLength(0);
});

test('a failed search says so in the list alone, and the same text is asked again', async () => {
  const join = joinOf();
  await join.search('m');
  join.asked[0].answer();
  expect([join.block.find('[role="alert"] > div').text(), $('.popup-classic').length]).toEqual([
    'The search has failed.',
    0,
  ]);
  await join.search('m');
  join.asked[1].answer([]);
  expect(join.block.find(LIST).text()).toBe('No results');
});

test('a search in content leaves it alone, and shows values in the formats of cells', async () => {
  localCache.articles = { 1: { menu_name: 90 } };
  locales[91] = { en: 'Soup' };
  const join_structure = { cols: { menu_name: { type: 'text', localize: 1 } } };
  const join = joinOf({ join_to: 'articles', join_output: '*', join_structure });
  await join.search('s');
  join.asked[0].answer({ 2: { menu_name: 91, menu_price: '5' } });
  expect([join.words(LIST), localCache.articles]).toEqual([['Soup'], { 1: { menu_name: 90 } }]);
});

test("a join inside the joined row shows that row's copies, under their own labels", async () => {
  const firm = { ...GUEST, label: 'Firm', join_to: 'firms', join_output: ['name'] };
  const join = joinOf({ join_output: ['name', 'firm'], join_structure: { cols: { ...cols, firm } } });
  await join.search('m');
  join.asked[0].answer({ 7: { name: 'Mira', firm: 3, firms_name: '<i>Mill' }, 8: { name: 'Tom', firm: 0 } });
  const entries = Array.from(join.block.find(`${LIST} > * > .vrel-form-join-lines`), (lines) => lines.textContent);
  expect(entries).toEqual(['NameMiraFirmName<i>Mill', 'NameTomFirm']);
});

test.each([
  ['comes', ROWS, ['Mira Keller', 'm@example.com']],
  ['is gone', {}, ['Copy']],
  ['fails', undefined, ['Copy']],
])('a stored value is kept before its row is there, and when that %s', async (_what, rows, words) => {
  localCache.visits = [{ 5: { name: 'Lunch', guests_name: 'Copy' } }, {}];
  const join = joinOf({}, 7);
  await vi.advanceTimersByTimeAsync(0);
  expect([join.value(), join.words(CHOSEN), join.asked[0].fields.F]).toEqual(['7', [], { filters: { id: 7 } }]);
  join.asked[0].answer(rows);
  expect([join.value(), join.words(CHOSEN)]).toEqual(['7', words]);
});

const PARTNER = { join_structure: { cols: { ...cols, partner: GUEST } } };
const INSIDE = { type: 'json', join_to: '', jsonData: drawn({ guest: GUEST }) };

test.each<[string, column: Column, stored: unknown, others: Columns]>([
  ['another column joins its table too', {}, 7, { host: GUEST }],
  ['so does a column of its row', PARTNER, 7, {}],
  ['it stands inside another column', INSIDE, '{"guest":7}', {}],
  ['they belong to the row from which a new record was opened', { defaultValue: 7 }, undefined, {}],
])("the record's copies may be of somebody else when %s", async (_what, column, stored, others) => {
  localCache.visits = [{ 5: { guests_name: 'Copy' } }, {}];
  const join = joinOf(column, stored, others);
  await vi.advanceTimersByTimeAsync(0);
  join.asked[0].answer();
  expect(join.block.find('.vrel-form-join-lines').text()).toBe('#7');
});

test('a row that comes after "Change" brings no value back', async () => {
  const join = joinOf({}, 7);
  await vi.advanceTimersByTimeAsync(0);
  join.press('Change');
  join.asked[0].answer(ROWS);
  expect(join.value()).toBeNull();
});

test('with a column to keep, its value counts, and the id for a row without one', async () => {
  const join = joinOf({ join_return_column: 'stays' }, '3');
  await vi.advanceTimersByTimeAsync(0);
  expect(join.asked[0].fields.F).toEqual({ filters: { stays: '3' } });
  join.asked[0].answer({ 3: { name: 'Other', stays: '9' }, ...ROWS });
  expect([join.value(), join.words(CHOSEN)[0]]).toEqual(['3', 'Mira Keller']);

  join.press('Change');
  await join.search('t');
  join.asked[1].answer({ 8: ROWS[8] });
  join.press('Choose');
  expect(join.value()).toBe('8');
});

test('a new row starts with the searched text, is chosen, and leaves its copies in the edited record', async () => {
  localCache = { visits: [{ 5: {} }, {}], guests: [{ ...ROWS }, {}] };
  localForms.guests = { struct: drawn({ name: {} }), opts: {} };
  const join = joinOf({ join_create_new: true, join_create_new_put: 'name' }, 7);
  const row = { name: 'Ada', email: 'a@example.com' };
  const calls = fakeServers(() => [200, { validation: true, CHECK: true, id: 9, new_row: [{ 9: row }] }]);
  join.press('Change');
  join.type('guest', 'Ada');
  join.press('New');
  $('[data-orm-form="guests"]').data('form').callback();
  await vi.advanceTimersByTimeAsync(0);
  expect([calls[0].fields.v, join.value(), join.asked]).toEqual(['[{"name":"Ada"}]', '9', []]);
  expect(localCache.visits[0][5]).toEqual({ guests_name: 'Ada', guests_email: 'a@example.com' });
});
