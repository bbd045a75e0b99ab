import { getText } from '../../../library/core/get-text';
import { div } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import { hasOwn } from '../../../pure/own';
import { selectField } from '../../ui/controls/select';
import type { Loader } from '.';

const TITLES = '> .kesto-qable-head > [data-col]:not(.sort-disabled)';

/** A click on a column's title sorts by it, and the next one turns the order round. */
export function sortOnClick(paged: Loader): void {
  const { args, table } = paged;
  table.container.on('click', TITLES, ({ currentTarget: title }) => {
    const { col } = title.dataset;
    paged.set_sort(col, paged.sort_by === col && paged.sort_type === 'ASC' ? 'DESC' : 'ASC');
    showSorting(paged);
    const drawn = paged.rows().length;
    const hasAll = paged.getAll ? drawn > 0 : paged.count !== false && drawn >= paged.count;
    // The server's next page in the new order wouldn't fit those that are there.
    if (isOn(args.RFT) && !hasAll) paged.rerender();
    else table.sort();
  });
}

/** The drop-down of the orders that the definition offers. Its first entry holds, unless the user had chosen another. */
export function sortSelect(paged: Loader, earlier: Loader | undefined): JQuery | undefined {
  const entries = Object.entries(paged.args.sortings || {});
  if (!entries.length) return undefined;
  if (earlier?.sort_by) paged.set_sort(earlier.sort_by, earlier.sort_type);
  else paged.set_sort(entries[0][0]);

  const titles = Object.fromEntries(entries.map(([value, title]) => [value, getText(title, true)]));
  const onChange = (): void => {
    paged.set_sort(String(list.val()));
    showSorting(paged);
    paged.rerender();
  };
  const list = selectField({ name: 'sorting', source: titles, selected: sortText(paged), onChange });
  return div('select', list.attr('aria-label', label('qable_sorting')), { 'data-type': 'sorting' });
}

/** The drop-down also names an order that was chosen in the header. */
export function showSorting(paged: Loader): void {
  const { args, table, sort_by, sort_type } = paged;
  const list = table.container.children('.kesto-qable-search-container').find('select[name="sorting"]');
  list.children('.from-header').remove();
  if (!hasOwn(args.sortings, sortText(paged))) {
    const title = table.container.find(TITLES).filter((_index, { dataset }) => dataset.col === sort_by);
    const words = `${title.text() || sort_by} ${sort_type === 'DESC' ? '↓' : '↑'}`;
    list.append($(new Option(words, sortText(paged))).addClass('from-header'));
  }
  list.val(sortText(paged));
}

const sortText = ({ sort_by, sort_type }: Loader): string => `${sort_by}.${sort_type}`;
