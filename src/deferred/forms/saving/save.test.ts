import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../journeys/support/unit/forms';
import type { FormOptions } from '../definition';
import type { Form } from '../form';
import { endSave } from './save';

const press = (selector: string) => $(selector).trigger('click');
const isLoading = () => $('.kesto-loader, [data-loader]').length > 0;

/** The uploads that are under way: a call lets one succeed. */
let uploads: (() => void)[];
let isInstant = false;

kesto_register_form_type(
  'file',
  () => '',
  (form: Form) => {
    const { current: root, current_callback } = form.form_collect;
    if (form.easyCollectActive || form.errors.length || root.attr('data-url')) return root.attr('data-url') ?? '';
    const succeed = () => {
      root.attr('data-url', 'stored.png');
      form.steps.collect_data(form.container, 1, current_callback);
    };
    if (isInstant) succeed();
    else uploads.push(succeed);
    throw new Error('Uploading');
  },
);

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(window, { innerWidth: 1280 });
  [uploads, isInstant] = [[], false];
});
afterEach(() => vi.useRealTimers());

function withFiles(options: FormOptions = {}) {
  const made = formOf({ a: { type: 'file' }, b: { type: 'file' } }, options);
  made.form.show();
  return made;
}

test('uploads pause a save, which goes on as the one that it was, whatever is pressed meanwhile', () => {
  const columns = { a: { type: 'file' }, b: { type: 'file' }, c: { required: 1, classes: 'append-me-to-footer' } };
  const { form, saved } = formOf(columns, { allow_save: true });
  form.show();
  press('.saveOnly');
  press('.createInsert');
  form.helpers.easyCollect('c');
  expect([uploads.length, isLoading()]).toEqual([1, true]);
  uploads[0]();
  uploads[1]();
  uploads[1]();
  expect(saved.mock.calls).toEqual([[{ a: 'stored.png', b: 'stored.png', c: '' }, 'save']]);

  press('.createInsert');
  expect([saved.mock.calls.length, isLoading()]).toEqual([1, false]);
});

test("an owner's button waits for uploads too, also for those that are done at once", () => {
  const { form, saved } = formOf({ a: { type: 'file' } });
  const handler = vi.fn();
  form.addBtn(vrel.ele.btn('print', 'Print'), handler);
  form.show();
  isInstant = true;
  press('.print');
  expect([handler.mock.calls.map(([, values]) => values), saved.mock.calls]).toEqual([[{ a: 'stored.png' }], []]);
});

test.each<[string, (form: Form) => void]>([
  ['the form is cancelled', () => press('.cancel')],
  ['all dialogs are cleared', () => vrel.modal.closeAll()],
  ['the upload has been given up', endSave],
])('an upload that ends after %s saves nothing', (_when, end) => {
  Object.assign(window, { innerWidth: 390 });
  const { form, saved } = withFiles();
  form.callback();
  end(form);
  uploads[0]();
  expect([uploads.length, saved.mock.calls.length, isLoading()]).toEqual([1, 0, false]);
});

test('after an upload that has only taken the loader away, the next press saves, and once', () => {
  const { form, saved } = formOf({ a: { type: 'file' } });
  form.show();
  press('.createInsert');
  loader.stop();
  press('.createInsert');
  uploads[1]();
  uploads[0]();
  expect([saved.mock.calls, isLoading()]).toEqual([[[{ a: 'stored.png' }, null]], false]);
});

test.each(['.createInsert', '.saveOnly', '.print'])('%s waits while the owner stores the last press', (button) => {
  const { form, saved } = formOf({ a: {} }, { allow_save: true });
  form.addBtn(vrel.ele.btn('print', 'Print'), saved);
  form.show();
  saved.mockImplementation(loader.start);
  press(button);
  press(button);
  expect(saved).toHaveBeenCalledOnce();
  loader.stop();
  press(button);
  expect(saved).toHaveBeenCalledTimes(2);
});

test('values that are asked for at once are refused for a field before nested ones, too', () => {
  const { form } = formOf({ a: { required: 1 }, b: { type: 'json', jsonData: {} } });
  expect(() => form.steps.collect_data(form.container, 1)).toThrow('Validation failed');
});

test('an error goes when a type tells of its change by a hidden input', () => {
  const { form, block, values, errors } = formOf({ a: { type: 'hidden', required: 1 } });
  values();
  expect(errors()).toEqual(['Required']);
  form.helpers.changed(block('a').find('input').val('chosen'));
  expect(errors()).toEqual([]);
});

test('a field that cannot be read ends the save, and says so', () => {
  kesto_register_form_type('mute', () => '', undefined as any);
  const { form, saved } = formOf({ a: { type: 'mute' } });
  for (const _press of [1, 2]) expect(form.callback).toThrow('Missing form collection type <mute>');
  expect([saved.mock.calls.length, isLoading(), $('.kesto-toaster').first().text()]).toEqual([
    0,
    false,
    'Unknown error',
  ]);
});

test('a covered field stays out of the values, and `no_errors` lets wrong ones through', () => {
  const { block, values, errors } = formOf({ a: {}, b: {}, c: { required: 1 } }, { no_errors: true });
  block('a').append('<div class="prevent">');
  block('b').children().last().append('<div class="prevent main-preventer">');
  expect([values(), errors()]).toEqual([{ c: '' }, []]);
});

test('an error stands below its field, tied to it, until the field changes; the marks go by themselves', () => {
  const { form, block, values, type, errors } = formOf({ a: { label: 'Tom & <b>Eva</b>', required: 1 } });
  form.onError = vi.fn();
  values();
  values();
  const input = block('a').find('input');
  expect($(`#${input.attr('aria-describedby')}`).text()).toBe('Required');
  expect($('.kesto-toaster').text().replace(/\s+/g, ' ')).toBe('Tom & Eva Required');
  expect([block('a').is('.validation-failed'), isLoading(), document.activeElement]).toEqual([true, false, input[0]]);
  expect(form.onError).toHaveBeenCalledTimes(2);

  vi.advanceTimersByTime(8000);
  type('a', '');
  expect([block('a').is('.validation-failed'), errors()]).toEqual([false, ['Required']]);
  type('a', 'x');
  expect([errors(), input.attr('aria-invalid')]).toEqual([[], undefined]);
});

test('the tab of the wrong field is open before the toast looks for its place', () => {
  const groups = { one: { collection: ['a'] }, two: { collection: ['b'] } };
  const { form, values } = formOf({ a: {}, b: { required: 1 } }, { groups });
  form.show();
  const openTab = () => $('.form-head .button-active').attr('data-group-id');
  const seen = [openTab()];
  form.env.message = () => void seen.push(openTab());
  values();
  expect(seen).toEqual(['one', 'two']);
});

test('the errors of a collector come in three spellings, and on request as badges', () => {
  const errors = ['text:<img src=x>Too young', 'label:min_age 18', 'required'];
  kesto_register_form_type(
    'age',
    () => '',
    (form: Form) => form.errors.push({ ele: form.form_collect.current, errors }),
  );
  const { form, block, values } = formOf({ a: { type: 'age', icon: 'ion-person' } });
  form.showErrorsInside = true;
  values();
  expect(block('a').find('.vrel-form-error div').html()).toBe('Too young<br>Minimum age 18<br>Required');
  expect([block('a').find('.error-msg').text(), $('.kesto-toaster').length]).toEqual(['Too young', 0]);
});

test('a value that its validator fails on is not saved', () => {
  const validate = () => {
    throw new Error('No IBAN');
  };
  kesto_register_form_validation('iban', { validate, text: 'Wrong' });
  const { form, saved } = formOf({ a: { validate: 'iban', defaultValue: 'DE12' } });
  expect(() => form.callback()).toThrow('No IBAN');
  expect(saved).not.toHaveBeenCalled();
});
