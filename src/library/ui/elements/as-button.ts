/**
 * Lets the keyboard press what only looks like a button. Links answer Enter by themselves. One that is switched off
 * takes no key, as the style sheet lets it take no click.
 */
export function asButton(element: JQuery): JQuery {
  for (const button of element.get()) {
    button.setAttribute('role', 'button');
    if (button.localName !== 'a') button.setAttribute('tabindex', '0');
    if (button.classList.contains('disabled')) button.setAttribute('aria-disabled', 'true');
  }
  return element.on('keydown', press);
}

/** Switches it off or on, also for those who hear it. */
export const setOff = (button: JQuery, isOff: boolean): JQuery =>
  button.toggleClass('disabled', isOff).attr('aria-disabled', String(isOff));

/** Answers a key for the button that has the focus. */
export function press(event: JQuery.KeyDownEvent): void {
  const { target, currentTarget: button } = event;
  if (target === button && !event.isDefaultPrevented()) answerKey(button, event);
}

/** The same for an element and all buttons inside. Long lists want it quick, and `$` is not. */
export function pressInside(element: HTMLElement): void {
  element.addEventListener('keydown', (event) => {
    const target = event.target as HTMLElement;
    if (target.getAttribute('role') === 'button' && !event.defaultPrevented) answerKey(target, event);
  });
}

function answerKey(button: HTMLElement, event: { key: string; preventDefault(): void }): void {
  if (![' ', 'Enter'].includes(event.key)) return;
  const isOff = button.classList.contains('disabled');
  if (button.localName === 'a' && event.key === 'Enter' && !isOff) return;
  event.preventDefault();
  // A native click also reaches the listeners that `$` doesn't know.
  if (!isOff) button.click();
}
