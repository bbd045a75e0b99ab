/**
 * Lets the keyboard press what only looks like a button. Links answer Enter by themselves. One that is switched off
 * takes no key, as the style sheet lets it take no click.
 */
export function asButton(element: JQuery): JQuery {
  const isLink = element.is('a');
  element.attr('role', 'button').on('keydown', (event) => {
    if (event.target !== event.currentTarget || ![' ', 'Enter'].includes(event.key ?? '')) return;
    const isOff = element.hasClass('disabled');
    if (isLink && event.key === 'Enter' && !isOff) return;
    event.preventDefault();
    // A native click also reaches the listeners that `$` doesn't know.
    if (!isOff) element[0].click();
  });
  return isLink ? element : element.attr('tabindex', 0);
}
