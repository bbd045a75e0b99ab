import { shownPage } from '../../core/active';

const WITHOUT_HEADER = '15px';
const PERIOD = 200;

/** The page's content begins below the header, whose height changes with its entries, with designs and with the window. */
export function fitPage(): void {
  const page = shownPage();
  const content = page?.querySelector<HTMLElement>(':scope > #content');
  const headers = $('.kesto-element-headers').get();
  const isMinimised = headers.length > 0 && headers.every((header) => header.classList.contains('minimized'));
  // An intro slide fills the window: with a margin its button would slip towards the edge.
  if (!content || isMinimised || (!headers.length && content.classList.contains('splashed'))) return;
  const top = headers.length ? `${Math.max(headers[0].offsetHeight - 1, 0)}px` : WITHOUT_HEADER;
  if (content.style.marginTop === top) return;
  content.style.marginTop = top;
  page?.style.setProperty('--top-bar', top);
  if (headers.length) content.style.paddingTop = '0px';
}

export function keepPageBelow(): void {
  clearInterval(vrel.play.header_padding_interval ?? undefined);
  vrel.play.header_padding_interval = window.setInterval(() => vrel.try(fitPage), PERIOD);
}
