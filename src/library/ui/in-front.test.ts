import { beforeEach, expect, test } from 'vitest';

const { modal, popup } = vrel;
const focused = () => document.activeElement?.textContent;

beforeEach(() => {
  Object.assign(window, { innerWidth: 1280 });
  document.body.innerHTML = `<button>Open</button>
    <div id="slider"><div id="pages"></div><div id="bar" class="kesto-element-bars"></div></div>
    <div id="toasts"></div>`;
  $('button').trigger('focus');
});

test('a message keeps the focus whatever opens and closes below it, and hands it back', async () => {
  const form = modal.new('Form', '<button>Send</button>');
  form.find('button').trigger('focus');
  const wait = modal.new('Wait');
  await Promise.resolve();
  const message = popup.classic('Failed');
  wait.close();
  await Promise.resolve();
  expect(focused()).toBe('Failed');
  popup.close(message);
  expect(focused()).toBe('Send');
});

test('a dialog that a question has opened gives the focus to what had it before the question', async () => {
  const question = popup.classic('Sure?', '', true);
  question?.find('a').trigger('focus');
  const dialog = modal.new('Next');
  popup.close(question);
  await Promise.resolve();
  expect(focused()).toContain('Next');
  dialog.close();
  expect(focused()).toBe('Open');
});

test('on a phone the keyboard does not get into a dialog that is leaving, and taps do not get through it', () => {
  Object.assign(window, { innerWidth: 390 });
  const dialog = modal.new('Form', '<button>Send</button>');
  dialog.close();
  expect(focused()).toBe('Open');
  const isReached = (element: HTMLElement) =>
    !$(element)
      .parentsUntil('body')
      .addBack()
      .get()
      .some(({ inert }) => inert);
  expect([dialog.find('button')[0], dialog[0]].map(isReached)).toEqual([false, true]);
});

test('what is covered is out of reach, and never for longer', async () => {
  /** Once the page has been told of what came and went. */
  const outOfReach = async () => {
    await Promise.resolve();
    const marked = $('#slider > *, .vrelModal, .popup-classic, #toasts').filter((_index, element) => element.inert);
    return Array.from(marked, ({ id, className }) => id.replace(/^modal-.*/, 'dialog') || className.split(' ')[0]).join(
      ' ',
    );
  };
  const dialog = modal.new('Below');
  expect(await outOfReach()).toBe('pages bar');
  popup.classic('Sure?');
  expect(await outOfReach()).toBe('pages bar dialog');
  const above = modal.new('Above');
  expect(await outOfReach()).toBe('pages bar popup-classic');
  above.close();
  $('.popup-classic, .plainmodal-overlay').remove();
  expect(await outOfReach()).toBe('pages bar');
  modal.helpers.hide(dialog);
  expect(await outOfReach()).toBe('');
  modal.helpers.show(dialog);
  expect(await outOfReach()).toBe('pages bar');
  const bar = $('#bar').detach();
  $('.vrelModal, .vrelModal-overlay').remove();
  bar.appendTo('#slider');
  expect(await outOfReach()).toBe('');

  modal.new('Account', '', true, [], null, { social_bar: true });
  expect(await outOfReach()).toBe('pages');
  modal.closeAll();
  modal.new('Beside the page', '', true, [], null, { overlay: false });
  expect(await outOfReach()).toBe('');
});
