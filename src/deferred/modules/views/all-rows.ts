type Complete = (done: () => void) => void;

/** By element. */
const lists = new WeakMap<Element, Complete>();

/** Says how a list draws the rows that nobody has scrolled to yet. */
export const noteList = (element: Element, complete: Complete): void => void lists.set(element, complete);

/** For paper and files, which hold all rows of a view. A list that fails says so by itself, and the work is not done. */
export function withAllRows(view: JQuery, work: () => void): void {
  const complete = new Set<Element>();
  const shown = view.attr('data-gc-instance');
  const next = (): void => {
    const isOnPage = !!view[0]?.isConnected;
    // Whoever has left the view meanwhile gets neither a part of it nor the one that has taken its place.
    if (complete.size && !(isOnPage && view.attr('data-gc-instance') === shown)) return;
    // Rows may hold lists of their own, and a view that was drawn anew has others.
    const elements = isOnPage ? view.find('*').get() : [];
    const list = elements.find((element) => lists.has(element) && !complete.has(element));
    if (!list) {
      work();
      return;
    }
    complete.add(list);
    lists.get(list)?.(next);
  };
  next();
}
