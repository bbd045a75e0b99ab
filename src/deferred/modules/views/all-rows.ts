type Complete = (done: () => void) => void;

/** By element. */
const lists = new WeakMap<Element, Complete>();

/** Says how a list draws the rows that nobody has scrolled to yet. */
export const noteList = (element: Element, complete: Complete): void => void lists.set(element, complete);

/** For paper and files, which hold all rows of a view. A list that fails says so by itself, and the work is not done. */
export function withAllRows(view: JQuery, work: () => void): void {
  const complete = new Set<Element>();
  const next = (): void => {
    // Rows may hold lists of their own. One that has left the page gets no more of them.
    const elements = view[0]?.isConnected ? view.find('*').get() : [];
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
