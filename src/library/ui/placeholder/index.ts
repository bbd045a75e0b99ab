import { div } from '../elements/element';

const WRAPPER = 'kesto-contentLoader-wrapper';

/** Grey rows that stand in for content while it loads. They take the container's place, or are taken away again. */
export function contentLoader(container: JQuery, remove = false, append = false, single = false): void {
  if (remove === true) {
    container.find(`.${WRAPPER}`).remove();
    return;
  }
  if (append !== true) container.empty();
  container.append(placeholder(single === true ? 1 : 4));
}

/** Whether a page of the guest holds more than these. */
export const isAnythingDrawn = (): boolean => $(`#slider .swiper-slide > #content > :not(.${WRAPPER})`).length > 0;

export const placeholder = (cells = 4): JQuery =>
  div(`${WRAPPER} animated fadeIn`, Array.from({ length: cells }, cell), { 'aria-hidden': true });

function cell(): JQuery {
  const lines = Array.from({ length: 4 }, () => div('kesto-contentLoader-text-line'));
  return div(`${WRAPPER}-cell`, [div('kesto-contentLoader-image'), div('kesto-contentLoader-text', lines)]);
}
