import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { templates } = vrel.modal;
const HOSTILE = '<img src=x onerror=alert(1)>';
const text = (selector: string) => $(selector).text();

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(window, { innerWidth: 1280 });
});
afterEach(() => {
  vrel.modal.closeAll(true);
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

test.each<[what: string, given: [string?, string?, boolean?], title: string, text: string]>([
  ['nothing', [], 'Unknown error', 'An unknown error has occurred'],
  ['a key', ['validation_failed'], 'Invalid data', 'validation_failed'],
  ['what a server said', [HOSTILE, '', true], 'Error', HOSTILE],
  ['no right', ['not_allowed'], 'Not allowed', 'You are not allowed to do this.'],
])('an error tells what is known: %s', (_what, given, title, message) => {
  const dialog = templates.unknown_error(...given);
  expect(dialog?.find('h2').text()).toBe(title);
  expect(text('.alert')).toContain(message);
  expect([templates.unknown_error(), $('.vrelModal, .vrelModal img').length]).toEqual([undefined, 1]);
});

test('other failures have dialogs of their own', () => {
  const onClose = vi.fn();
  templates.lost_connection(onClose).find('.vrelModal-button-close').trigger('click');
  expect(onClose).toHaveBeenCalledTimes(1);
  templates.upload_error();
  templates.upload_error(5);
  expect(text('.vrel-modal-container')).toMatch(/20MB per file\. It might.*The maximum size is 5MB\.$/);
});

test('a wait dialog stays until its owner closes it, and may tell a story', () => {
  const dialog = templates.please_wait('', null, { width: 300 }, false, ['paper', 'done']);
  expect([text('h4'), dialog.find('a').length, dialog[0].style.zIndex]).toEqual(['Please wait...', 0, '9999']);
  vi.advanceTimersByTime(1050);
  expect(dialog.find('i').is('.done.flipInY:not(.paper)')).toBe(true);
  vi.advanceTimersByTime(5000);
  expect(dialog.find('i').hasClass('done')).toBe(true);
  templates.block('Reading');
  templates.block('Writing');
  expect([$('.loader_with_text').length, text('.loader_with_text h2.montserrat')]).toEqual([1, 'Writing']);
});

test('a question is answered once', () => {
  const [yes, no] = [vi.fn(), vi.fn()];
  templates.are_you_sure(yes, no);
  $('.btns a').last().trigger('click');
  templates.are_you_sure(yes, no, 'Really?');
  $('.btns a').first().trigger('click');
  expect([yes.mock.calls.length, no.mock.calls.length, $('.popup-classic').length]).toEqual([1, 1, 0]);
});
