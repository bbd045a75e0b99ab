import { beforeEach, expect, test, vi } from 'vitest';

const { popup } = vrel;
const btn = (text: string, onClick?: () => void) => vrel.ele.btn('', text, onClick);
const press = (key: string, repeat = false) =>
  document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }));
const texts = () => Array.from($('.popup-classic'), (box) => box.textContent);

beforeEach(() => {
  Object.assign(window, { innerWidth: 1280 });
  document.body.innerHTML = '<button>Open</button>';
  $('button').trigger('focus');
});

test.each<[way: string, said: string, leave: () => unknown]>([
  ['Cancel', 'no', () => $('.btns a').first().trigger('click')],
  ['the page around it', 'no', () => $('.plainmodal-overlay').trigger('click')],
  ['its button', 'yes', () => $('.btns a').last().trigger('click')],
  ['Escape', 'no', () => press('Escape')],
  ['Enter', 'yes', () => press('Enter')],
  ['close', '', () => popup.close($('.popup-classic'))],
])('a question is answered by %s, and gone', (_way, said, leave) => {
  const answers: string[] = [];
  popup.classic('Sure?', '', true, [null, btn('Yes', () => answers.push('yes'))], '', '', () => answers.push('no'));
  press('Enter', true); // still held from opening it
  expect(answers).toEqual([]);
  leave();
  expect(answers.join()).toBe(said);
  expect($('.popup-classic, .plainmodal-overlay')).toHaveLength(0);
  expect(document.activeElement?.textContent).toBe('Open');
});

test('a message has its way out also when a plug-in gives the button alone', () => {
  popup.classic('Closed', '', false, btn('OK') as any);
  $('.btns a').trigger('click');
  expect(texts()).toEqual([]);
});

test('a question without Cancel stays until it is answered', () => {
  popup.thank_you();
  $('.plainmodal-overlay').trigger('click');
  expect(texts()).toEqual(['Thank you!Close']);
  $('.btns a').trigger('click');
  expect(texts()).toEqual([]);
});

test('what a server says is shown as it was written, and gives way to the next popup', () => {
  popup.unknown_error('<img src=x>', true);
  expect(texts()).toEqual(['Failed<img src=x>Cancel']);
  popup.unknown_error();
  expect(texts()).toEqual(['FailedUnknown errorCancel']);
  popup.no_internet();
  expect(texts()).toHaveLength(2);
});

test('a press that was meant for the page does not close a message that has just come', () => {
  vi.useFakeTimers();
  popup.no_internet();
  expect($('.invisible-prevent')).toHaveLength(1);
  vi.advanceTimersByTime(300);
  expect($('.invisible-prevent')).toHaveLength(0);
  vi.useRealTimers();
  popup.close($('.popup-classic'));
});

test('a popup lies above a dialog that was lifted', () => {
  vrel.modal.new('Wait', '', false, [], null, { zindex: 9999 });
  expect(popup.classic('Failed')?.css('z-index')).toBe('9999');
  vrel.modal.closeAll();
});

test('a server that keeps asking for a fresh start gets one a minute', () => {
  const log = vi.fn();
  Object.assign(vrel, { errorHandler: { log } });
  expect(popup.classic('', 11)).toBe(undefined);
  expect(log).toHaveBeenCalledWith('ERROR 11', expect.anything(), 11, expect.stringContaining('Error'));
  popup.unknown_error('11');
  expect([log.mock.calls.length, texts()]).toEqual([1, ['Failed11Cancel']]);
});
