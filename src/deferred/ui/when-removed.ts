/** Whoever clears the page of its dialogs tells nobody, but `$` takes the handlers off what it removes. */
export function whenRemoved(element: JQuery, listener: () => void): void {
  $.event.special.removed ??= { remove: ({ handler }) => void (handler as () => void)() };
  element.on('removed', listener);
}
