/** Lets the keyboard press what only looks like a button. Links answer Enter by themselves. */
export function asButton(element: JQuery): JQuery {
  const keys = element.is('a') ? [' '] : [' ', 'Enter'];
  element.attr('role', 'button').on('keydown', (event) => {
    if (event.target !== event.currentTarget || !keys.includes(event.key ?? '')) return;
    event.preventDefault();
    // Also the listeners that `$` doesn't know must hear it.
    element[0].click();
  });
  return element.is('a') ? element : element.attr('tabindex', 0);
}
