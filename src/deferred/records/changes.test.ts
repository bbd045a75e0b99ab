import { afterEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { drawn, formOf } from '../../../journeys/support/unit/forms';
import type { Columns, Values } from '../forms/definition';
import type { Form } from '../forms/form';

declare let localCache: Record<string, any>;

afterEach(() => vrel.modal.closeAll());

/** Opens a stored record, whose saves fail at first. `save` returns what it has sent. */
async function open(columns: Columns, record: Values, options = {}) {
  localCache.visits = [{ 5: record }, {}];
  localForms.visits = { struct: drawn(columns), opts: {} };
  const calls = fakeServers(() => (sent().length < 2 ? undefined : [200, { validation: true, CHECK: true }]));
  const sent = () => calls.filter(({ url }) => url.endsWith('Content/Set'));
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

test('a field of any type that nobody has touched is no change', async () => {
  const inside = drawn({ a: {}, b: { type: 'boolean' } });
  const options: Columns = {
    select: { values: 'countries' },
    list: { values: { en: 'English', de: 'German' } },
    grid: { values: { 1: { label: 'One' }, 2: { label: 'Two' } } },
    localCache: { localCache: 'rooms' },
    join: { join_to: 'rooms', join_output: ['name'] },
    json: { jsonData: inside },
    values: { values: inside },
    frontend_search: { search_scope: 'localCache', search: 'rooms' },
  };
  localCache.rooms = [{ 1: { name: 'Terrace' } }, {}, 'c', ''];
  const examples = formOf({}).form.form_example_values;
  const columns = Object.keys(examples).map((type) => [type, { type, ...options[type] }]);
  const { save } = await open(Object.fromEntries(columns), examples);
  expect(await save()).toEqual({});
});
