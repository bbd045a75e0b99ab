import { beforeEach, expect, test, vi } from 'vitest';
import { fakeUploads, formOf } from '../../../../journeys/support/unit/forms';
import type { Form } from '../form';
import { forgetUpload, missingPicture, storeFirst, type Upload, uploadedAddress } from './uploads';

let contents: Upload['content'][];
beforeEach(() => {
  contents = ['data:front', 'data:back'];
});

kesto_register_form_type(
  'sides',
  () => '<canvas></canvas><canvas></canvas>',
  (form: Form) => {
    const sides = Array.from(form.form_collect.current.find('canvas'), (side) => $(side));
    storeFirst(
      form,
      sides.flatMap((side, index) => missingPicture(side, contents[index])),
    );
    return sides.map(uploadedAddress).join();
  },
);

function pressed() {
  const uploads = fakeUploads();
  const failure = vi.spyOn(vrel.modal.templates, 'upload_error').mockImplementation(() => {});
  failure.mockClear();
  const made = formOf({ card: { type: 'sides' } });
  made.form.callback();
  return { ...made, uploads, failure, sent: () => uploads.map(({ content }) => content) };
}

test('a failure ends the save; the next press sends what is missing, and waits for what is still on its way', () => {
  const { form, saved, uploads, failure, sent } = pressed();
  uploads[0].fail();
  expect([failure.mock.calls.length, loader.isShown()]).toEqual([1, false]);

  form.callback();
  expect(sent()).toEqual(['data:front', 'data:back', 'data:front']);
  uploads[2].succeed('front');
  uploads[0].succeed('late');
  expect(saved).not.toHaveBeenCalled();
  uploads[1].succeed('back');
  expect([saved.mock.calls, loader.isShown()]).toEqual([[[{ card: 'front,back' }, null]], false]);
});

test('a success after the failure saves nothing by itself, but spares the next press its upload', () => {
  const { saved, uploads, failure, values } = pressed();
  for (const upload of uploads) upload.fail();
  for (const upload of uploads) upload.succeed('late');
  expect([failure.mock.calls.length, saved.mock.calls.length]).toEqual([1, 0]);
  expect([values(), uploads.length]).toEqual([{ card: 'late,late' }, 2]);
});

test('a picture that changes on its way is sent again', () => {
  const { block, saved, uploads, sent } = pressed();
  contents[0] = (done) => done('data:new');
  forgetUpload(block('card').find('canvas').first());
  uploads[0].succeed('old');
  uploads[1].succeed('back');
  uploads[2].succeed('new');
  expect([sent()[2], saved.mock.calls[0][0]]).toEqual(['data:new', { card: 'new,back' }]);
});

test.each<[string, Upload['content']]>([
  ['is empty', (done) => done('')],
  ['throws', () => JSON.parse('')],
])('a picture that %s fails like an upload', (_how, content) => {
  contents[0] = content;
  const { saved, failure } = pressed();
  expect([failure.mock.calls.length, saved.mock.calls.length, loader.isShown()]).toEqual([1, 0, false]);
});

test('nothing is sent after an error, for a quick look, or by a form that uploads nothing', () => {
  const uploads = fakeUploads();
  const { form, values, type } = formOf({ name: { required: 1 }, card: { type: 'sides' } });
  values();
  type('name', 'Eva');
  form.helpers.easyCollect('card');
  form.onCollectUploadFiles = false;
  expect([values(), uploads]).toEqual([{ name: 'Eva', card: ',' }, []]);
});
