import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { modal } = vrel;
const btn = (text: string) => vrel.ele.btn('', text);
const setWidth = (width: number) => Object.assign(window, { innerWidth: width });
const titles = (dialogs: JQuery) => Array.from(dialogs, (dialog) => $(dialog).find('h2').text()).join(' ');
const shown = () => titles($('.vrelModal[aria-hidden="false"]'));
const all = () => titles($('.vrelModal'));

beforeEach(() => {
  vi.useFakeTimers();
  setWidth(1280);
  document.body.innerHTML = '<button>Open</button>';
});
afterEach(() => {
  modal.closeAll(true);
  vi.runAllTimers();
  vi.useRealTimers();
});

test.each<[way: string, cancels: number, leave: (dialog: ReturnType<typeof modal.new>) => unknown]>([
  ['the close link', 1, (dialog) => dialog.find('.vrelModal-button-close').trigger('click')],
  ['the cancel button', 1, (dialog) => dialog.find('.cancel').trigger('click')],
  ['the page around it', 1, () => $('.vrelModal-overlay').trigger('click')],
  ['its handle', 1, (dialog) => dialog.close()],
  ['closeLast', 1, () => modal.closeLast()],
  ['a list', 1, (dialog) => modal.close([dialog])],
  ['a success', 0, (dialog) => modal.close(dialog, true)],
  ['closeAll', 0, () => modal.closeAll()],
])('a dialog closes by %s, and the one below comes back', (way, cancels, leave) => {
  for (const width of [1280, 390]) {
    setWidth(width);
    const onCancel = vi.fn();
    modal.new('Below');
    const dialog = modal.new('Top', '', true, [], onCancel);
    expect([shown(), $('.vrelModal-overlay').length]).toEqual(['Top', 1]);
    leave(dialog);
    dialog.close(); // while it slides out
    vi.advanceTimersByTime(500);
    expect(onCancel).toHaveBeenCalledTimes(cancels);
    expect([all(), shown()]).toEqual(way === 'closeAll' ? ['', ''] : ['Below', 'Below']);
    modal.closeAll();
  }
});

test('only what may be cancelled has ways out for the user', () => {
  const dialog = modal.new('Wait', '', false, null);
  $('.vrelModal-overlay').trigger('click');
  expect([dialog.find('a').length, shown()]).toEqual([0, 'Wait']);
  modal.new('Form', '', true, [], null, { overlay_cancel: false, no_cancel_button: true });
  $('.vrelModal-overlay').trigger('click');
  expect([shown(), $('.cancel').length]).toEqual(['Form', 0]);
});

test('a tap beside a dialog takes away no words, but choices, amounts, searches and what was deleted again hold nobody', () => {
  const dialog = modal.new(
    'Form',
    '<textarea></textarea><input type="radio" value="1"><input type="number"><input class="kesto-ele-search">',
    true,
  );
  const words = dialog.find('textarea');
  const slip = () => void $('.vrelModal-overlay').trigger('click');
  words.val('No onions').trigger('input');
  slip();
  expect(shown()).toBe('Form');
  words.val('').trigger('input');
  dialog.find('input').val('1').trigger('input');
  slip();
  expect(shown()).toBe('');
});

test.each([
  [390, {}, 'Cancel A B'],
  [480, {}, 'A B Cancel'],
  [480, { cancel_left: true }, 'Cancel A B'],
  [480, { step_system: true, cancel_btn_text: 'Back' }, 'Back A B'],
])('in a window %i wide the buttons stand as phones or desktops have them', (width, options, expected) => {
  setWidth(width);
  const dialog = modal.new('Title', '', true, [btn('A'), btn('B')], null, options);
  const texts = Array.from(dialog.find('.vrel-modal-buttons a'), (button) => button.textContent);
  expect(texts.join(' ')).toBe(expected);
});

test('the stack brings back the top of what is left, save what was hidden by hand', () => {
  const [first, second, third] = ['1', '2', '3'].map((title) => modal.new(title));
  modal.close(second);
  expect(shown()).toBe('3');
  modal.helpers.hide(first);
  modal.close(third);
  expect([shown(), $('.vrelModal-overlay').length]).toEqual(['', 0]);
  modal.helpers.show(first);
  expect([shown(), $('.vrelModal-overlay').length]).toEqual(['1', 1]);
  modal.new('4');
  modal.helpers.show(first);
  expect(shown()).toBe('1');
});

test('on phones a dialog that was hidden by hand stays so when the next one opens, which then is the only one', () => {
  setWidth(390);
  const hidden = modal.new('1');
  modal.helpers.hide(hidden);
  const next = modal.new('2');
  expect([hidden.hasClass('vrel-animate-out-left'), next.hasClass('slideInUp')]).toEqual([false, true]);
});

test('a place for a button may stay empty, and the header takes a colour', () => {
  const options = { top_buttons: [undefined, btn('B')], headerColor: '#102030' };
  const dialog = modal.new('Title', '', true, [null, btn('A')], null, options);
  expect(dialog.find('.vrel-modal-footer').text()).toBe('BACancel');
  const { background, color } = dialog.find('.vrelModal-header')[0].style;
  expect([background, color]).toEqual(['rgb(16, 32, 48)', 'rgb(255, 255, 255)']);
});

test('on phones a dialog that slides out counts no more', () => {
  setWidth(390);
  for (const title of ['1', '2', '3']) modal.new(title);
  modal.closeLast();
  modal.closeLast();
  expect(shown()).toBe('1');
  expect(all()).toBe('1 2 3');
  vi.advanceTimersByTime(500);
  expect(all()).toBe('1');
});

test('whoever is told of the end may fail, close again or open the next', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const dialog = modal.new('1', '', true, [], () => {
    dialog.close();
    modal.new('2');
    throw new Error('no');
  });
  dialog.close();
  expect([all(), shown(), $('.vrelModal-overlay').length]).toEqual(['2', '2', 1]);
  expect(warn).toHaveBeenCalledTimes(1);
  warn.mockRestore();
});

test('the owner may ask first, and a form of several steps goes one step back', () => {
  let proceed = () => {};
  const beforeCancel = (_dialog: unknown, go: () => void) => {
    proceed = go;
  };
  const steps = ['1', '2'].map((text) => btn(text).toggleClass('button-active', text === '2'));
  const back = vi.fn();
  steps[0].on('click', () => {
    back();
    steps[0].addClass('button-active');
    steps[1].removeClass('button-active');
  });
  const form = vrel.ele.div('form-head', steps);
  const dialog = modal.new('Form', form, true, [], null, { step_system: true, beforeCancel });
  dialog.find('.cancel').trigger('click');
  expect(back).toHaveBeenCalledTimes(1);
  dialog.find('.cancel').trigger('click');
  expect([back.mock.calls.length, shown()]).toEqual([1, 'Form']);
  proceed();
  expect(shown()).toBe('');
});

test('one blocked dialog protects all, popups too', () => {
  modal.block(modal.new('1'));
  vrel.popup.classic('Question');
  modal.closeAll();
  expect([all(), $('.popup-classic').length]).toEqual(['1', 1]);
  modal.closeAll(true);
  expect([all(), $('.popup-classic').length]).toEqual(['', 0]);
});

test('the focus returns to what had it', async () => {
  $('button').trigger('focus');
  const below = modal.new('1', '<input>');
  const input = below.find('input').trigger('focus');
  const top = modal.new('2');
  await Promise.resolve();
  expect(document.activeElement).toBe(top[0]);
  top.close();
  expect(document.activeElement).toBe(input[0]);
  below.close();
  expect(document.activeElement?.textContent).toBe('Open');
});

test.each([
  ['Spa', () => modal.new('Spa', 'Open')],
  ['Spa', () => modal.new('Spa', 'Open', true, [], null, { move_title_to_content: true })],
  ['Open', () => modal.new(' ', 'Open')],
  ['Login', () => modal.new('', '<h1>Login</h1><label>Address <input></label>')],
  ['Open', () => vrel.popup.classic('', 'Open', true)],
  [
    'Open',
    () => {
      const dialog = modal.new('Spa', 'Open');
      dialog.find('.vrelModal-header-title').html('');
      return dialog;
    },
  ],
  [
    'Late',
    () => {
      const dialog = modal.new('', '...');
      setTimeout(dialog.setContent, 0, '<h1>Late</h1><input>');
      return dialog;
    },
  ],
])('a screen reader calls it "%s": by its title, or else by what it says', async (name, open) => {
  const dialog = open();
  await expect.poll(() => $(`#${dialog?.attr('aria-labelledby')}`).text()).toBe(name);
});

test('options that a business has stored arrive as texts', () => {
  const stored: object = { width: '800', no_footer: '0', dark: '1', overlay_cancel: '0', top_buttons: '' };
  const dialog = modal.new('Spa', '', true, [], null, stored);
  expect([dialog[0].style.getPropertyValue('--width'), dialog.attr('dark')]).toEqual(['800px', '1']);
  expect(dialog.find('.displayNone')).toHaveLength(0);
  $('.vrelModal-overlay').trigger('click');
  expect(shown()).toBe('Spa');
});

test('on a phone a covered dialog goes unseen', () => {
  setWidth(390);
  const covered = modal.new('Below');
  modal.new('Above');
  covered.close();
  expect([all(), shown()]).toEqual(['Above', 'Above']);
});

test('words stay readable on the ground that a business has chosen', () => {
  const styleOf = (options: object) => modal.new('Title', 'Text', true, [], null, options)[0].style;
  const ink = (background: string) => styleOf({ background }).getPropertyValue('--ink');
  expect([ink('#222') > '#d', ink('#fff')]).toEqual([true, '']);
  const words = (color?: string) => styleOf({ corporate_design: true, color }).color;
  global_settings.mobile_color = '';
  expect(words()).toBe('');
  global_settings.mobile_color = '#0f3d4c';
  expect([words(), words('yellow')]).toEqual(['var(--on-main)', 'yellow']);
});

test('a plug-in that has replaced how dialogs open hears of the ready-made ones too', () => {
  const [open, ask] = [vi.spyOn(modal, 'new'), vi.spyOn(vrel.popup, 'classic')];
  modal.templates.unknown_error();
  vrel.popup.unknown_error();
  expect([open.mock.calls.length, ask.mock.calls.length]).toEqual([1, 1]);
});
