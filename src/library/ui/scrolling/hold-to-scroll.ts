/**
 * Scrolls for as long as the button is pressed, and stays where it is when the button is let go. It is there for fingers:
 * keys scroll by themselves.
 */
export function holdToScroll(button: JQuery, scroller: JQuery, goal: () => object, duration: number): JQuery {
  return button.attr({ 'aria-hidden': true, tabindex: -1 }).on('pointerdown', () => {
    scroller.stop(true).animate(goal(), duration);
    $(document).one('pointerup pointercancel', () => scroller.stop(true));
  });
}
