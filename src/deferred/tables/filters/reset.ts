import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { keepPlace } from '../../ui/keep-place';
import type { Loader } from '../loader';
import { chosenLine, hasBadges } from './badges';
import { defaultsOf, offeredFilters } from './values';

/** While anything narrows the rows, a button takes it all back. */
export function offerReset(paged: Loader): void {
  const { filters, search, date, qable_in_qable_filters: picks } = paged;
  const isNarrowed = Object.keys({ ...filters, ...picks }).length > 0 || !!search || !!date.start;
  if (!isNarrowed) barOf(paged).remove();
  else placeBar(paged, barOf(paged)[0] ?? newBar(paged)[0]);
}

function newBar(paged: Loader): JQuery {
  const words = label('reset_filters');
  const content = [icon(globalThis.icon.times), newElement('span', words)];
  const button = btn('qable-resetter kesto-btn-s', content, () => resetFilters(paged), { 'aria-label': words });
  const bar = div('kesto-qable-reset', button).toggleClass('with-date-filter', isOn(paged.args.dateFilter));
  return bar.toggleClass('displayNone', !!paged.stopLoading);
}

/** Beside the chosen values, or else the search: a line of its own would come between a finger and the rows. */
function placeBar(paged: Loader, bar: Element): void {
  const search = paged.table.container.children('.kesto-qable-search-container:not(.displayNone)').children('input');
  if (search.length && !hasBadges(paged)) search.after(bar);
  else chosenLine(paged).append(bar);
}

function resetFilters(paged: Loader): void {
  const { args, table, frame } = paged;
  const goOn = keepPlace(frame);
  // A drop-down goes back to its default. What nobody sees, nobody means to take back.
  const kept = offeredFilters(args).filter(
    ([, { type, hide }]) => type === 'select' || type === 'localCache' || isOn(hide),
  );
  Object.assign(paged, { filters: defaultsOf(kept), date: {}, search: '', qable_in_qable_filters: {} });
  table.container.children('.kesto-qable-search-container').children('input').val('');
  paged.createFilters();
  if (isOn(args.search_required)) paged.reset();
  else paged.rerender();
  barOf(paged).remove();
  goOn();
}

const barOf = ({ frame }: Loader): JQuery => frame.find('.kesto-qable-reset');
