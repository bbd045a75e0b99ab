import { beforeEach, expect, test, vi } from 'vitest';
import { fakeUploads, formOf } from '../../../../../journeys/support/unit/forms';

let drawing: string;
class SignaturePad {
  toDataURL = () => drawing;
  isEmpty = () => !drawing;
  off() {}
}
beforeEach(() => {
  Object.assign(globalThis, { 'signature-pad': { SignaturePad } });
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  );
});

function signWith(picture: string): void {
  drawing = picture;
  $('.signature-container .kesto-btn').trigger('click');
  $('.kesto-sign-dialog .button-green').last().trigger('click');
}

test.each([
  ['/stored.png', { consent: '/stored.png' }],
  ['1', {}],
  [null, {}],
])('a stored %j is handed on as %j', (consent, value) => {
  expect(formOf({ consent: { type: 'signature' } }, { data: { consent } }).values()).toEqual(value);
});

test('each new drawing is stored once, and an empty pad clears the record', () => {
  const uploads = fakeUploads();
  const { form, saved, values } = formOf({ consent: { type: 'signature' } }, { data: { consent: '/stored.png' } });
  for (const name of ['first', 'second']) {
    signWith(`data:${name}`);
    expect(form.helpers.easyCollect('consent')).toBe('');
    form.callback();
    uploads[uploads.length - 1].succeed(`/${name}`);
    expect([saved.mock.lastCall?.[0], values()]).toEqual([{ consent: `/${name}` }, { consent: `/${name}` }]);
  }
  expect(uploads.map(({ content, path }) => `${content} ${path}`)).toEqual([
    'data:first uploads/thumbnail',
    'data:second uploads/thumbnail',
  ]);
  signWith('');
  expect(values()).toEqual({ consent: '' });
});

test('it may be required; a form that uploads nothing tells whether it is signed', () => {
  const { form, values, errors } = formOf({ consent: { type: 'signature', required: 1 } });
  form.onCollectUploadFiles = false;
  expect([values(), errors()]).toEqual([undefined, ['Required']]);
  signWith('data:ink');
  expect([errors(), values()]).toEqual([[], { consent: 1 }]);
});

test('signing may press the green button of the form', () => {
  const uploads = fakeUploads();
  const { form, saved } = formOf(
    { consent: { type: 'signature', callback_after_sign: 1 } },
    { btnClass: 'button-green' },
  );
  form.show();
  signWith('data:ink');
  expect(form.popup?.attr('data-loader')).toBe('1');
  uploads[0].succeed('/ink');
  expect(saved.mock.calls).toEqual([[{ consent: '/ink' }, null]]);
});
