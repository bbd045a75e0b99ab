import { expect, onTestFinished, test, vi } from 'vitest';
import { drawn, fakeUploads, formOf } from '../../../../../journeys/support/unit/forms';

const file = (name: string, type = 'text/plain') => new File(['soup'], name, { type });

/** Resolves when the files are checked. */
function choose(block: JQuery, ...files: File[]): Promise<void> {
  const input = block.find('input.upload:not([data-file-input])');
  Object.defineProperty(input[0], 'files', { value: files });
  input.trigger('change');
  return vi.waitFor(() => {
    expect(block.find(`.vrel-form-new-value[data-file-input="${input.attr('data-file-input')}"]`)).not.toHaveLength(0);
  });
}

test.each<[object, unknown, string]>([
  [{}, '/a.pdf', '/a.pdf'],
  [{ required: 1, no_upload: 1 }, '/a.pdf', '/a.pdf'],
  [{ required: 0 }, '', ''],
  [{ multiple: '1' }, '["/a.pdf","/b.pdf"]', '["/a.pdf","/b.pdf"]'],
  [{ multiple: 1 }, '/a.pdf', '["/a.pdf"]'],
  [{ multiple: 1 }, '[]', ''],
])('an untouched field %j gives %j back as %j', (column, stored, value) => {
  const { form, values } = formOf({ menu: { type: 'document_upload', ...column } }, { data: { menu: stored } });
  expect([values(), form.helpers.easyCollect('menu')]).toEqual([{ menu: value }, '']);
});

test('several files are listed as they were chosen, before the stored ones; removed ones are not', async () => {
  const uploads = fakeUploads();
  const column = { type: 'upload', multiple: 1, upload_folder: 'menus', file_accept: '[]' };
  const { form, block, saved, values } = formOf({ menu: column }, { data: { menu: '["/old.pdf","/gone.pdf"]' } });
  await choose(block('menu'), file('a 1.txt'), file('b.txt'), file('c.txt'));
  block('menu').find('[data-link="b.txt"], [data-link="/gone.pdf"] .closer').trigger('click');
  form.callback();
  expect(uploads.map(({ path }) => path)).toEqual(['menus/a1txt.txt', 'menus/ctxt.txt']);
  uploads[1].succeed('/c');
  uploads[0].succeed('/a');
  expect(saved.mock.calls).toEqual([[{ menu: '["/a","/c","/old.pdf"]' }, null]]);

  block('menu').find('[data-link="c.txt"]').trigger('click');
  expect([values(), uploads.length]).toEqual([{ menu: '["/a","/old.pdf"]' }, 2]);
});

test('a file that was kept on the device without a line follows with the first save after that', async () => {
  onTestFinished(kesto_we_are_online);
  const uploads = fakeUploads();
  const { form, block, saved } = formOf({ photo: { type: 'upload' } });
  await choose(block('photo'), file('a.txt'));
  kesto_we_are_offline();
  form.callback();
  uploads[0].succeed('{"offlineStoredId":1}');
  loader.stop(); // its owner has declined to keep the record
  kesto_we_are_online();
  form.callback();
  uploads[1]?.succeed('/a');
  expect(saved.mock.calls.map(([values]) => values)).toEqual([{ photo: '{"offlineStoredId":1}' }, { photo: '/a' }]);
});

test('a single file replaces the earlier ones, and tells another column its address', async () => {
  const uploads = fakeUploads();
  const columns = { original: { type: 'hidden' }, menu: { type: 'upload', croppie_upload_original_file: 'original' } };
  const { form, block, saved } = formOf(columns, { data: { menu: '/old.pdf' } });
  await choose(block('menu'), file('a.txt'));
  await choose(block('menu'), file('b.txt'));
  form.callback();
  expect(uploads.map(({ path }) => path)).toEqual(['uploads/btxt.txt']);
  uploads[0].succeed('/b');
  expect(saved.mock.calls[0][0]).toEqual({ original: '/b', menu: '/b' });
});

test('in a repeated entry, the address goes to the column beside the file', async () => {
  const uploads = fakeUploads();
  const columns = drawn({ original: {}, menu: { type: 'upload', croppie_upload_original_file: 'original' } });
  const { form, block, values } = formOf({ list: { type: 'values', values: columns } }, { data: { list: '[{},{}]' } });
  await choose(block('menu').first(), file('a.txt'));
  form.callback();
  uploads[0].succeed('/a');
  expect(values()?.list).toBe('[{"original":"/a","menu":"/a"},{"original":"","menu":""}]');
});

test('a refused file takes the place of nothing, or the save would erase the stored one', async () => {
  const uploads = fakeUploads();
  const column = { type: 'upload', file_accept: 'text/plain' };
  const { form, block } = formOf({ menu: column }, { data: { menu: '/old.pdf' } });
  await choose(block('menu'), file('a.txt'));
  choose(block('menu'), file('b.exe', 'application/x-msdownload')).catch(() => {}); // its tile never shows
  form.callback();
  await expect.poll(() => uploads.map(({ path }) => path)).toEqual(['uploads/atxt.txt']);
});

test('a press during the checks stores only what passes them', async () => {
  const uploads = fakeUploads();
  const column = { type: 'upload', multiple: 1, file_accept: 'image/png; text/csv', file_custom_accept: 'text/plain' };
  const { form, block } = formOf({ menu: column });
  choose(block('menu'), file('a.exe', 'application/x-msdownload'), file('b.txt'));
  form.callback();
  await expect.poll(() => uploads.map(({ path }) => path)).toEqual(['uploads/btxt.txt']);
});

test('a required file is missed once, and not when it only waits for another field', async () => {
  const uploads = fakeUploads();
  const { block, values, errors } = formOf({ name: { required: 1 }, menu: { type: 'upload', required: 1 } });
  values();
  expect(errors()).toEqual(['Required', 'Required']);
  await choose(block('menu'), file('a.txt'));
  values();
  expect([errors(), uploads]).toEqual([['Required'], []]);
});

test('a form that lets wrong values through still stores its files', async () => {
  const uploads = fakeUploads();
  const { form, block } = formOf({ name: { required: 1 }, menu: { type: 'upload' } }, { no_errors: true });
  await choose(block('menu'), file('a.txt'));
  form.callback();
  expect(uploads).toHaveLength(1);
});

test('screenshots: one that fails can be taken again, a second replaces the first, and the tool goes with its form', async () => {
  const uploads = fakeUploads();
  const canvas = () => Object.assign(document.createElement('canvas'), { toDataURL: () => 'data:shot' });
  const html2canvas = vi.fn(async () => canvas()).mockRejectedValueOnce(new Error('tainted'));
  Object.assign(globalThis, { 'screenshot-tool': { html2canvas } });
  const [dress, closed] = [vi.fn(), vi.fn()];
  const { form, block, saved } = formOf({
    plan: {
      type: 'photo_upload',
      html2canvas: 1,
      html2canvas_selector: '.vrel-form-label',
      html2canvas_args: {
        scale: 2,
        buttons: [{ title: 'Look', buttons: [{ title: 'Day', click: dress, active: true }] }],
      },
      html2canvas_onClose: closed,
    },
  });
  const open = () => block('plan').find('.kesto-btn').trigger('click');
  const press = async (words: string) => {
    const button = () => $('.vrel-screenshot-bar .kesto-btn').filter((_at, one) => $(one).text().includes(words));
    await expect.poll(() => button().length).toBe(1);
    button().trigger('click');
  };
  open();
  for (const words of ['screenshot', 'screenshot', 'Retry', 'screenshot', 'Choose']) await press(words);
  open();
  for (const words of ['screenshot', 'Choose']) await press(words);
  const part = block('plan').find('.vrel-form-label')[0];
  expect(html2canvas).toHaveBeenLastCalledWith(part, expect.objectContaining({ scale: 2 }));
  expect([dress.mock.calls[0][0][0], closed.mock.calls.length]).toEqual([part, 2]);

  form.callback();
  expect(uploads.map(({ path }) => path)).toEqual([expect.stringMatching(/^uploads\/screenshot\w{8}\.png$/)]);
  uploads[0].succeed('/shot');
  expect(saved.mock.calls[0][0]).toEqual({ plan: '/shot' });
  open();
  form.save_container.remove();
  expect($('.vrel-screenshot-bar, .kesto-menu')).toHaveLength(0);
});
