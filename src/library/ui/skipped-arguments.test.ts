import { beforeEach, expect, test, vi } from 'vitest';

const { ele, modal, popup, toast } = vrel;
const { templates } = modal;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(random, 'string').mockReturnValue('marker');
  return () => vi.useRealTimers();
});

/** What a call draws, after which everything in it is pressed: skipped callbacks must not be called. */
function drawn(call: () => unknown): string {
  document.body.innerHTML = '';
  const made = call() as JQuery | undefined;
  if (made && !made[0].isConnected) $(document.body).append(made);
  const markup = document.body.innerHTML;
  for (const button of $('a, button').get().reverse()) $(button).triggerHandler('click');
  return markup;
}

test.each<[name: string, draw: (...args: any[]) => unknown, ...needed: unknown[]]>([
  ['popup.classic', popup.classic, 'Title', 'Text', true],
  ['popup.unknown_error', popup.unknown_error],
  ['modal.new', modal.new],
  ['modal.new, with ways out', modal.new, 'Title', 'Text', true],
  ['unknown_error', templates.unknown_error],
  ['are_you_sure', templates.are_you_sure],
  ['magic', templates.magic, 'Text', ''],
  ['new_process', templates.new_process],
  ['please_wait', templates.please_wait],
  ['block', templates.block, 'Text'],
  ['alert', templates.alert],
  ['buttons', templates.buttons, '', [{ title: 'One' }]],
  ['boxes', templates.boxes, '', [{ title: 'One' }]],
  ['toast.new', toast.new, 'Text', 'ion-help'],
  ['longProcess', toast.templates.longProcess],
  ['loader.animateIcon', loader.animateIcon],
  ['ele.alert', ele.alert],
  ['ele.btn', ele.btn],
  ['ele.btn_squared', ele.btn_squared],
  ['ele.label', ele.label],
  ['ele.img', ele.img, 'soup.png'],
  ['ele.nav', ele.nav],
  ['ele.toggleNav', ele.toggleNav, 'ion-help'],
  ['ele.fileUpload', ele.fileUpload, 'photo'],
])('a skipped argument is one that was not given: %s', (_name, draw, ...needed) => {
  const warn = vi.spyOn(console, 'warn');
  const plain = drawn(() => draw(...needed));
  for (const skipped of ['', false, null]) expect(drawn(() => draw(...needed, ...Array(9).fill(skipped)))).toBe(plain);
  expect(warn).not.toHaveBeenCalled();
});
