/**
 * Runs `done` when the element's animation has ended, or after `atLast` milliseconds: with reduced motion, or out of
 * sight, there may be none.
 */
export function afterAnimation(element: JQuery, done: () => void, atLast = 500): void {
  const finish = (): void => {
    clearTimeout(timer);
    element.off('animationend.after');
    done();
  };
  const timer = setTimeout(finish, atLast);
  element.on('animationend.after', (event) => {
    if (event.target === event.currentTarget) finish();
  });
}
