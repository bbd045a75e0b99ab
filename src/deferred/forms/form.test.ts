import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../journeys/support/unit/forms';
import type { Column } from './definition';
import type { Form } from './form';

const { btn, div } = vrel.ele;
const press = (selector: string) => $(selector).trigger('click');
const keysIn = (place: JQuery) => Array.from(place.find('.vrel-form-block'), (block) => block.dataset.col);

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000_000 });
  Object.assign(window, { innerWidth: 1280, isDeviceApp: false });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a form opens once, saves by its button, and only a cancelled one tells `onCancel`', () => {
  const { form, saved, type } = formOf({ name: {} }, { do_action: 'book' });
  form.onCancel = vi.fn();
  form.show({ 'data-orm-id': 7 });
  form.show();
  expect($('.vrelModal[data-orm-id="7"]')).toHaveLength(1);
  type('name', 'Mira');
  press('.createInsert');
  expect(saved.mock.calls).toEqual([[{ name: 'Mira', do_action: 'book' }, null]]);
  form.close();
  form.show();
  expect([$('.vrelModal').length, form.popup]).toEqual([0, null]);

  const other = formOf({}).form;
  other.onCancel = form.onCancel;
  other.show();
  press('.cancel');
  expect(form.onCancel).toHaveBeenCalledOnce();
});

test.each<[string, Column, object | undefined, string]>([
  ['a default', { defaultValue: 'CH' }, undefined, 'CH'],
  ['an hour from now', { defaultValue: 'NOW+3600' }, undefined, '1003600'],
  ['a named source', { defaultValue: 'activeOffer' }, undefined, '0'],
  ['code', { defaultValue: 'eval: form.title + column.col' }, undefined, 'Bookinga'],
  ['code that fails', { defaultValue: 'eval: nobody.home' }, undefined, ''],
  ['no default in a stored record', { defaultValue: 'CH' }, {}, ''],
  ['a stored 0', { defaultValue: 'CH' }, { a: 0 }, '0'],
  ['the text behind an id', { localize: 1 }, { a: 12 }, 'Soup'],
])('a field starts with %s', (_what, column, data, shown) => {
  locales[12] = { en: 'Soup' };
  expect(formOf({ a: column }, { data }).values()).toEqual({ a: shown });
});

test.each<[Column, string, unknown]>([
  [{ inputWidth: '80px' }, 'inputWidth', '80px'],
  [{ inputWidth: 0 }, 'inputWidth', '100%'],
  [{ inputWidth: false }, 'inputWidth', false],
  [{ counter: '' }, 'counter', false],
  [{ required: 1 }, 'required', 1],
  [{ required: 1, dependency: [{ other: 'x' }] }, 'required', false],
])('of the column %j, the option %s is %j', (column, option, value) => {
  const { form, block } = formOf({ other: {}, a: column });
  expect(form.helpers.getOption(block('a').find('input'), option)).toBe(value);
});

test('plug-ins add types but replace none; an unknown or broken field leaves the others alone', () => {
  const logged = [vi.spyOn(console, 'warn').mockReturnValue(), vi.spyOn(console, 'error').mockReturnValue()];
  const render = (form: Form) => `<output>${form.helpers.getVal()}</output>`;
  const collect = vi.fn((form: Form) => `${form.form_collect.current.find('output').text()}!`);
  for (const type of ['shout', 'text']) kesto_register_form_type(type, render, collect);
  const fail = (form: Form) => {
    form.override_current_values = { d: 'of a row' };
    throw new Error('broken');
  };
  kesto_register_form_type('broken', fail, () => '');

  const columns = { a: { type: 'shout' }, b: { type: 'unknown' }, c: { type: 'broken' }, d: {} };
  const { values } = formOf(columns, { data: { a: 'Hey', b: 1, c: 2, d: 'stored' } });
  expect(collect).not.toHaveBeenCalled();
  expect(values()).toEqual({ a: 'Hey!', d: 'stored' });
  expect(logged.map((log) => log.mock.calls.length)).toEqual([1, 1]);
});

const rowsOf = (a: Column): Column => ({ type: 'rows', values: { a: { label: 'A', data: drawn({ a }) } } });

test.each<[type: string, column: Column, value: string]>([
  ['grid', { values: { 1: {}, 2: {} }, selectable: 2 }, '1,2'],
  ['frontend_search', { selectable: 'unlimited' }, '3,4'],
  ['text', { multilanguage: 1 }, '{"en":"Soup","de":"Suppe"}'],
  ['rows', rowsOf(rowsOf({})), '[{"a":"[{\\"a\\":\\"x\\"}]"}]'],
])('a type of a plug-in that puts ours, %s, into an element of its own reads its value', (type, column, a) => {
  const render = ({ form_types }: Form) => $('<section>').append(form_types[type]() as JQuery);
  kesto_register_form_type(`framed-${type}`, render, ({ form_collect }) => form_collect[type]());
  expect(formOf({ a: { ...column, type: `framed-${type}` } }, { data: { a } }).values()).toEqual({ a });
});

test('columns inside columns find their own values and options, and their errors stop the whole form', () => {
  const depthOf = (root: JQuery) => Number(root.attr('data-depth')) + 1;
  const inner = (form: Form, root = form.form_collect.current) => form.steps.collect_data(root, depthOf(root));
  const drawGroup = (form: Form) => {
    const { block = $(), col = '', jsonData } = form.current;
    form.json_deepness = [...(form.json_deepness ?? []), col];
    form.steps.cols(jsonData, depthOf(block as JQuery), block as JQuery);
  };
  const drawRow = (form: Form) => {
    const { block, values } = form.current;
    Object.assign(form, { override_current_values: form.helpers.getVal(), override_current_cols: values });
    form.steps.cols(values, depthOf(block as JQuery), block as JQuery);
    Object.assign(form, { override_current_values: null, override_current_cols: null });
  };
  kesto_register_form_type('group', drawGroup, (form) => JSON.stringify(inner(form)));
  kesto_register_form_type('row', drawRow, inner);

  const group = (columns: object) => ({ type: 'group', jsonData: drawn({ ...columns }) });
  const row = (columns: object) => ({ type: 'row', values: drawn({ ...columns }) });
  const columns = {
    outer: group({ line: row({ deep: group({ mail: { validate: 'email' } }), part: row({}), name: {} }) }),
    name: { required: 1 },
  };
  const line = { deep: '{"mail":"a@b"}', part: {}, name: 'inner' };
  const data = { outer: JSON.stringify({ line }), name: 'outer' };
  const { values, type, errors, block } = formOf(columns, { data });
  expect(values()).toEqual(data);

  type('mail', 'a');
  block('name').last().find('input').val('');
  expect([values(), errors()]).toEqual([undefined, ['Invalid E-Mail Address', 'Required']]);
});

test('`onChange` hears only what happens once the form has settled', () => {
  const { form, type } = formOf({ name: {} });
  form.onChange = vi.fn();
  form.show();
  type('name', 'early');
  vi.advanceTimersByTime(200);
  type('name', 'late');
  expect(form.onChange).toHaveBeenCalledOnce();
});

test('a reset brings back the record, each column once, and keeps the tab and all that the owner has done', () => {
  const groups = { one: { collection: ['a'] }, two: { collection: ['b', 'c'] } };
  const around = { html_before: btn('before', 'Before'), html_after: 'After' };
  const options = { groups, speed_up: true, withReset: true, data: { a: 'A', b: 'B' }, ...around };
  const { form, type, values, block } = formOf({ a: {}, b: {}, c: {} }, options);
  form.onChange = () => {};
  form.hide(['c']);
  form.show();
  vi.advanceTimersByTime(200);
  type('a', 'changed');
  press('[data-group-id="two"]');
  press('.vrel-form-reset .kesto-btn:not(.disabled)');

  expect(values()).toEqual({ a: 'A', b: 'B', c: '' });
  expect([keysIn(form.container), keysIn(form.$HIDDEN_CONTAINER as JQuery)]).toEqual([['b', 'c'], ['a']]);
  expect(form.container.text()).toMatch(/^Before.*After$/);
  expect([block('c').is('.force-hide'), $('.vrel-form-reset .disabled').length]).toEqual([true, 1]);
});

test("an owner's buttons get the values when they are right, and may take the place of the form's own", () => {
  const { form, saved, type } = formOf({ name: { required: 1 } });
  const [print, printed] = [btn('print', 'Print'), vi.fn()];
  form.recreate_create_btn('button-red', 'ion-trash-a', 'Remove');
  form.addBtn(print, printed, true);
  form.show();
  press('.vrel-modal-top-buttons .print');
  type('name', 'Mira');
  press('.vrel-modal-top-buttons .print');
  press('.createInsert.button-red');
  expect([printed.mock.calls, saved.mock.calls.length]).toEqual([[[print, { name: 'Mira' }]], 1]);
  expect($('[data-loader]')).toHaveLength(0);
});

test.each([
  ['a browser', false, {}, 1],
  ['the installed app', true, {}, 0],
  ['the installed app, when asked', true, { append_button: true }, 1],
])('on a phone, %s saves by a large button', (_where, isDeviceApp, options, times) => {
  Object.assign(window, { innerWidth: 390, isDeviceApp });
  const { form, saved } = formOf({}, options);
  form.recreate_create_btn('button-red', '', 'Remove');
  form.show();
  press('.mobile-button-fix.button-red');
  expect(saved).toHaveBeenCalledTimes(times);
});

test('one value is found on a waiting tab, in the footer and in another open form', () => {
  const groups = { one: { collection: ['a'] }, two: { collection: ['b'] } };
  const columns = { a: {}, b: {}, c: { classes: 'append-me-to-footer' } };
  const { form } = formOf(columns, { groups, speed_up: true, data: { b: 'B', c: 'C' } });
  form.show();
  vi.advanceTimersByTime(50);
  form.form_setValue('b', 'set');
  const { easyCollect } = formOf({}).form.helpers;
  expect(keysIn($('.vrel-modal-footer'))).toEqual(['c']);
  expect(['b', 'c', 'none'].map(easyCollect)).toEqual(['set', 'C', false]);
});

test('a shared form hands over what it holds, right or wrong, but no password', () => {
  kesto_register_form_type(
    'password',
    () => div(),
    () => 'secret',
  );
  const create = vi.spyOn(vrel.firebase.database.prototype, 'create');
  create.mockImplementation((_path, values, done) => done && done('key', values));
  const { form } = formOf({ name: { required: 1 }, pin: { type: 'password', defaultValue: 'secret' } });
  const done = vi.fn();
  form.share({}, done);
  const [path, record] = create.mock.calls[0];
  expect([record.data, form.shared, done.mock.calls]).toEqual(['{"name":""}', true, [[path, 'key', record.id]]]);
  expect(JSON.stringify(record)).not.toContain('secret');
});

test('the marks of who is at which field follow the clicks, and end with the form', () => {
  const { form, block } = formOf({ a: {}, b: {} });
  form.enable_focusing('mira');
  for (const key of ['a', 'b']) {
    block(key).trigger('click');
    vi.advanceTimersByTime(1000);
  }
  expect($('.share-focused').get()).toEqual(block('b').get());
  form.save_container.remove();
  expect(vi.getTimerCount()).toBe(0);
});
