import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { templates } = vrel.modal;
const { new: element } = vrel.ele;
const HOSTILE = '<img src=x onerror=alert(1)>';
const text = (selector: string) => $(selector).text();
const titles = () => Array.from($('.vrelModal h2'), (title) => title.textContent);

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(window, { innerWidth: 1280 });
});
afterEach(() => {
  vrel.modal.closeAll(true);
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

test('tasks share one dialog, and whoever waits for them is told once', () => {
  const dialog = templates.new_process('"Photos" of the menu', 40);
  templates.new_process('Prices');
  const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()];
  templates.check_processes(dialog, first);
  templates.check_processes(dialog, second);
  templates.check_processes(templates.please_wait(), third);
  expect(text('.progress-bar')).toBe('0%0%');
  templates.new_process('"Photos"', 40);
  expect(text('.progress-bar')).toBe('40%0%');
  templates.new_process('"Photos"', 'DONE');
  vi.advanceTimersByTime(500);
  expect([first.mock.calls.length, third.mock.calls.length]).toEqual([0, 1]);
  templates.new_process('Prices', 'ABORT');
  vi.advanceTimersByTime(500);
  expect([first.mock.calls.length, second.mock.calls.length, $('.button-rainbow').length]).toEqual([1, 1, 1]);
  vrel.modal.closeAll();
  expect(vi.getTimerCount()).toBeLessThan(3); // those that give the page its scroll bars back
});

test('a choice closes the dialog first, and what does not apply is left out', () => {
  const click = vi.fn();
  const entries = {
    a: { title: 'saved', click },
    b: { title: { en: 'Two' }, condition: () => 1 },
    c: { title: 'Three', condition: () => true, click },
  };
  for (const ask of [templates.buttons, templates.boxes]) {
    const dialog = ask('', entries, true, [], true);
    expect([titles(), text('.vrel-modal-choices')]).toEqual([['Please choose'], 'SavedThree']);
    $('.workflow-action, .kesto-ele-box').last().trigger('click');
    expect($('.vrelModal')).toHaveLength(0);
    expect(click).toHaveBeenLastCalledWith(dialog);
  }
  expect(templates.buttons('', { only: { call: true, click } })).toBe(undefined);
  expect([click.mock.calls.length, $('.vrelModal').length]).toEqual([3, 0]);
  templates.threeButtons([{ title: '1' }, { title: '2' }, { title: '3' }, { title: '4' }]);
  expect([text('.vrel-modal-choices'), $('.next-step').length]).toEqual(['123', 3]);
});

test('while a phone slides the choices away, a second tap chooses nothing more', () => {
  Object.assign(window, { innerWidth: 390 });
  const click = vi.fn();
  templates.boxes('', [{ title: 'One', click }], true, [], true);
  $('.kesto-ele-box').trigger('click').trigger('click');
  expect(click).toHaveBeenCalledOnce();
});

test('a message on the whole stage closes by its button, unless its owner does that', () => {
  const heading = element('h1', 'Thank you');
  const dialog = templates.magic(heading[0].outerHTML, undefined, undefined, 'kesto-icon-ok', {}, [], true);
  expect([dialog.find('h1').hasClass('vHidden'), dialog.text()]).toEqual([
    true,
    expect.stringContaining('Kestova Team'),
  ]);
  vi.advanceTimersByTime(700);
  expect(dialog.find('h1').is('.tracking-in-expand:not(.vHidden)')).toBe(true);
  dialog.find('.kesto-btn').trigger('click');
  expect($('.vrelModal')).toHaveLength(0);
  expect(templates.magic('Wait', null).find('.kesto-btn')).toHaveLength(0);
});

test('an address is shown as it is, and opened only when it is safe', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  for (const url of ['javascript:alert(1)', `https://a.example/${HOSTILE}`]) {
    templates.link(url);
    expect(text('pre')).toBe(url);
    $('pre a').trigger('click');
    vrel.modal.closeAll();
  }
  expect(open.mock.calls.map(([url]) => url)).toEqual([`https://a.example/${HOSTILE}`]);
  open.mockRestore();
});

test('a picture comes with its caption as it was written', () => {
  templates.imgZoom('/soup.png', HOSTILE);
  expect([text('.color-white'), $('.vrelModal img').length]).toEqual([HOSTILE, 1]);
  $('.kesto-ele-close-icon').trigger('click');
  expect($('.vrelModal')).toHaveLength(0);
});
