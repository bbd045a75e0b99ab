import { div } from '../elements/element';

const WRAPPER = 'kesto-contentLoader-wrapper';

/** Grey rows that stand in for content while it loads. They take the container's place, or are taken away again. */
export function contentLoader(container: JQuery, remove = false, append = false, single = false): void {
  if (remove === true) {
    container.find(`.${WRAPPER}`).remove();
    return;
  }
  if (append !== true) container.empty();
  const cells = Array.from({ length: single === true ? 1 : 4 }, cell);
  container.append(div(`${WRAPPER} animated fadeIn`, cells, { 'aria-hidden': true }));
}

function cell(): JQuery {
  const lines = Array.from({ length: 4 }, () => div('kesto-contentLoader-text-line'));
  return div(`${WRAPPER}-cell`, [div('kesto-contentLoader-image'), div('kesto-contentLoader-text', lines)]);
}
