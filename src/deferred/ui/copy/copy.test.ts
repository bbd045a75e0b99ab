import { afterEach, expect, test, vi } from 'vitest';

const toasts = () => $('.kesto-toast-title').text();

afterEach(() => {
  vrel.toast.closeAll();
  languages.activeLang = 'en';
});

test.each([
  ['en', 'Copy'],
  ['de', 'Kopieren'],
  ['fr', 'Copier'],
])('in %s the button says %s', (language, word) => {
  languages.activeLang = language;
  expect(vrel.plugins.copyBtnWithText('').text().trim()).toBe(word);
});

test('a text counts as copied only when the clipboard has taken it', () => {
  let copied = '';
  let works = true;
  document.execCommand = vi.fn(() => {
    copied = (document.activeElement as HTMLTextAreaElement).value;
    return works;
  });
  const button = vrel.plugins.copyBtnWithText('<b>a link</b>').appendTo(document.body);
  button.trigger('focus').trigger('click');
  expect([copied, toasts()]).toEqual(['<b>a link</b>', 'Copied']);
  expect([document.activeElement, $('textarea').length]).toEqual([button[0], 0]);
  vrel.toast.closeAll();
  works = false;
  button.trigger('click');
  expect(toasts()).toBe(label('failed'));
  button.remove();

  works = true;
  const field = $('<input>').appendTo(document.body);
  const fieldButton = vrel.plugins.copyBtn(field.val('typed'));
  fieldButton.trigger('click');
  expect([copied, document.activeElement]).toEqual(['typed', field[0]]);
  vrel.plugins.copySymbol('a name').trigger('click');
  expect(copied).toBe('a name');
  field.remove();
});
