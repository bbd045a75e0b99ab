/**
 * Lets the keyboard press what only looks like a button. Links answer Enter by themselves. One that is switched off
 * takes no key, as the style sheet lets it take no click.
 */
export function asButton(element: JQuery): JQuery {
  for (const button of element.get()) {
    button.setAttribute('role', 'button');
    if (button.localName !== 'a') button.setAttribute('tabindex', '0');
  }
  return element.on('keydown', press);
}

/** Answers a key for the button that has the focus. */
export function press(event: JQuery.KeyDownEvent): void {
  const { target, currentTarget: button, key } = event;
  if (target !== button || ![' ', 'Enter'].includes(key) || event.isDefaultPrevented()) return;
  const isOff = button.classList.contains('disabled');
  if (button.localName === 'a' && key === 'Enter' && !isOff) return;
  event.preventDefault();
  // A native click also reaches the listeners that `$` doesn't know.
  if (!isOff) button.click();
}
