import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { keepPlace } from '../../ui/keep-place';
import type { Loader } from '../loader';
import { chosenLine } from './badges';
import { defaultsOf, offeredFilters } from './values';

/** While anything narrows the rows, a button takes it all back. */
export function offerReset(paged: Loader): void {
  const { args, filters, search, date, qable_in_qable_filters: picks } = paged;
  const isNarrowed = Object.keys({ ...filters, ...picks }).length > 0 || !!search || !!date.start;
  if (!isNarrowed) barOf(paged).remove();
  if (!isNarrowed || barOf(paged).length) return;
  const words = `${icon(globalThis.icon.times)} ${label('reset_filters')}`;
  const bar = div(
    'kesto-qable-reset',
    btn('qable-resetter kesto-btn-s', words, () => resetFilters(paged)),
  );
  bar.toggleClass('with-date-filter', isOn(args.dateFilter)).toggleClass('displayNone', !!paged.stopLoading);
  chosenLine(paged).append(bar);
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

const barOf = ({ frame }: Loader): JQuery => frame.children('.kesto-qable-chosen').children('.kesto-qable-reset');
