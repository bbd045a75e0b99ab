import { afterEach, expect, test, vi } from 'vitest';
import { STATES } from '../../../journeys/kit/form-fields';
import { type Call, fakeServers } from '../../../journeys/support/unit/fake-servers';
import { drawn } from '../../../journeys/support/unit/forms';
import type { Column, Columns, Values } from '../forms/definition';
import type { Form } from '../forms/form';

declare let localCache: Record<string, any>;

afterEach(() => vrel.modal.closeAll());

/** Opens a stored record, whose saves fail at first. `save` returns what it has sent. */
async function open(columns: Columns, record: Values, options = {}) {
  localCache.visits = [{ 5: record }, {}];
  localForms.visits = { struct: drawn(columns), opts: {} };
  const isSave = ({ url }: Call): boolean => url.endsWith('Content/Set');
  const sent = (): Call[] => calls.filter(isSave);
  const calls = fakeServers((call) =>
    isSave(call) && sent().length < 2 ? undefined : [200, { validation: true, CHECK: true }],
  );
  const onSave = vi.fn();
  const form: Form = await new Promise((opened) =>
    vrel.orm.new('visits', true, 5, '', '', opened, onSave, { errorCallback: () => {}, ...options }),
  );
  const save = async () => {
    form.callback();
    await vi.waitFor(() => expect(loader.isShown()).toBe(false));
    return Object.assign({}, ...JSON.parse(sent().pop()?.fields.v ?? ''));
  };
  const type = (key: string, text: string) =>
    form.save_container.find(`[data-col="${key}"] input`).first().val(text).trigger('keyup');
  return { form, save, type, onSave };
}

test('an edit sends what has changed since its form was opened, and hooks get all of it', async () => {
  const columns = { name: {}, email: {}, more: { type: 'json', jsonData: drawn({ a: {}, b: {} }) }, state: {}, id: {} };
  const record = { name: 'Lunch', email: 'a@b.ch', more: '{"a":"1","b":"2"}', state: 'new' };
  const { save, type, onSave } = await open(columns, record, { editData: { state: 'done' } });
  localCache.visits[0][5].name = 'Brunch'; // a colleague's change has come meanwhile
  type('email', '');
  expect(await save()).toEqual({ email: '', state: 'done' });

  // No answer came, so the servers may have stored what is taken back now.
  type('email', 'a@b.ch');
  type('b', '3');
  const more = '{"a":"1","b":"3"}';
  expect(await save()).toEqual({ email: 'a@b.ch', more, state: 'done' });
  expect(onSave.mock.calls[0][1]).toEqual({ name: 'Lunch', email: 'a@b.ch', more, state: 'done', id: '' });
  expect(localCache.visits[0][5]).toEqual({ name: 'Brunch', email: 'a@b.ch', more, state: 'done' });
});

test('a form that stays open sends again only what the servers have not taken yet', async () => {
  const { save, type } = await open({ name: {}, email: {} }, { name: 'Lunch', email: '' }, { not_close: true });
  type('name', 'Dinner');
  expect([await save(), await save()]).toEqual([{ name: 'Dinner' }, { name: 'Dinner' }]); // the first answer is lost
  type('email', 'a@b.ch');
  expect([await save(), await save()]).toEqual([{ email: 'a@b.ch' }, {}]);
});

test('what a form has shown and saved inside a value goes when it is hidden again, and does not turn back', async () => {
  const more = { type: 'json', jsonData: drawn({ a: {}, b: { dependency: [{ a: 'x' }] } }) };
  const { save, type } = await open({ more }, { more: '{"a":"","b":"old"}' }, { not_close: true });
  type('a', 'x');
  type('b', 'new');
  expect([await save(), await save()]).toEqual(Array(2).fill({ more: '{"a":"x","b":"new"}' })); // the first one fails
  type('a', 'z');
  expect(await save()).toEqual({ more: '{"a":"z"}' });
});

test('"Reset" goes back to what the servers have, and sends it only where they may have something else', async () => {
  const options = { not_close: true, withReset: 1 };
  const { form, save, type } = await open({ name: {}, email: {} }, { name: 'Lunch', email: '' }, options);
  const reset = () => form.save_container.find('.vrel-form-reset .kesto-btn')[0].click();
  type('name', 'Dinner');
  await save(); // fails
  reset();
  expect(await save()).toEqual({ name: 'Lunch' });
  type('name', 'Brunch');
  expect(await save()).toEqual({ name: 'Brunch' });
  type('name', 'Supper');
  reset();
  expect([form.helpers.easyCollect('name'), await save()]).toEqual(['Brunch', {}]);
});

test('what the device shows before the servers have it is sent again by the next form', async () => {
  const record = { name: 'Lunch', email: 'a@b.ch' };
  const first = await open({ name: {}, email: {} }, record, { simulate_saving: true });
  first.type('name', 'Dinner');
  await first.save(); // fails
  expect(localCache.visits[0][5].name).toBe('Dinner');
  const second = await open({ name: {}, email: {} }, localCache.visits[0][5]);
  expect([await second.save(), await second.save()]).toEqual([{ name: 'Dinner' }, { name: 'Dinner' }]);
  expect(await (await open({ name: {}, email: {} }, record)).save()).toEqual({});
});

test('what a form shows where the record holds nothing is sent, as people take it for stored', async () => {
  const choice = { type: 'select', values: { a: 'A', b: 'B' } };
  const others = { flag: { type: 'boolean' }, key: { type: 'hidden', create_id: 1 } };
  const { save } = await open({ empty: choice, stored: choice, gone: choice, ...others }, { stored: 'b', gone: 'z' });
  expect(await save()).toEqual({ empty: 'a', key: expect.stringMatching(/^.{15}$/) });
});

const LANGUAGES = { en: 'English', de: 'German', fr: 'French' };

/** Its input holds the stored value only after a moment. */
kesto_register_form_type(
  'late',
  () => '<input>',
  (form) => form.form_collect.current.find('input').val(),
);

test.each<[column: Column, stored: unknown, sent: string, act: (field: JQuery, form: Form) => void]>([
  [{ type: 'number', minValue: 1 }, 0, '1', (field) => field.find('input').val('1').trigger('keyup')],
  [{ type: 'number', minValue: 1 }, 0, '1', (_field, form) => form.form_setValue('a', 1)],
  [{ type: 'list', values: LANGUAGES, max: 2 }, 'en,de,fr', 'en', (field) => field.find('.active')[1].click()],
  [{ type: 'list', values: LANGUAGES }, 'gone,en', 'gone', (field) => field.find('.active')[1].click()],
  [{ onNull: { label: 'None' } }, '', '', (field) => field.find('.onNull-button').trigger('click')],
  [{ onNull: { label: 'None' } }, null, '', (field) => field.find('.onNull-button').trigger('click')],
  [{ type: 'late' }, 'x', '', (field, form) => form.helpers.changed(field.find('input').val('x').val(''))],
])('%j with the stored %j sends %j once somebody has changed it', async (a, stored, sent, act) => {
  const { form, save } = await open({ a }, { a: stored });
  act(form.save_container.find('[data-col="a"]'), form);
  expect(await save()).toEqual({ a: sent });
});

/** Servers, older versions and plug-ins have stored all of these in columns of any type. */
const ODD = [
  0,
  'yes',
  '1,250.50',
  '-3',
  'gone,en',
  '2.11.89',
  '[]',
  '{"a":{"b":[1]}}',
  ' a\r\nb ',
  '<b>x</b> &amp;',
  1768469400,
];

test.each(ODD)('what nobody has touched stays as it is stored, whatever field shows it: %j, ...', async (first) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(vrel, 'require').mockImplementation(() => {});
  const fields = new Map(
    STATES.flat()
      .reverse()
      .map(({ stored: _, ...column }) => [column.type ?? '', column]),
  );
  const columns = Object.fromEntries(fields);
  const record = Object.fromEntries(
    [...fields.keys()].map((type, place) => [type, ODD[(ODD.indexOf(first) + place) % ODD.length]]),
  );
  const inside = { ...record, note: 'a', foreign: 1 };
  const { form, save, type } = await open(
    { ...columns, all: { type: 'json', jsonData: drawn({ note: {}, ...columns }) } },
    { ...record, all: JSON.stringify(inside) },
    { disable_validations: true },
  );
  for (const input of form.save_container.find('input, textarea'))
    $(input)
      .trigger('focusin')
      .trigger($.Event('keyup', { key: 'Enter' }))
      .trigger('focusout');
  expect(await save()).toEqual({});
  type('note', 'b');
  expect(JSON.parse((await save()).all)).toEqual({ ...inside, note: 'b' });
});
