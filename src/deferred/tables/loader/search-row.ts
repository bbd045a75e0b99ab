import { input } from '../../../library/ui/elements/controls/input';
import { div } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import { selectField } from '../../ui/controls/select';
import { filtersToggle } from '../filters/bar';
import type { Loader } from '.';
import { markSearching } from './load';
import { sortSelect } from './sorting';

const PAUSE = 800;
const RETRY = 300;
const PAGE_SIZES = { 20: 20, 50: 50, 100: 100, 200: 200 };

/** Search box, order and page size. They begin as the user has left them in the earlier table. */
export function addSearchRow(paged: Loader, earlier: Loader | undefined): void {
  const { args, table, frame } = paged;
  if (!isOn(args.search) && !args.sortings && !isOn(args.itemsPerPage)) return;
  if (earlier?.search) paged.search = earlier.search;
  const isHidden = isOn(args.hideSearch) || isOn(args.hide_search);

  const row = div('kesto-qable-search-container', [
    searchBox(paged),
    !isHidden && filtersToggle(paged),
    sortSelect(paged, earlier),
    isOn(args.itemsPerPage) && sizeSelect(paged, earlier),
  ]);
  row.toggleClass('displayNone', isHidden).toggleClass('hide-icon', !isOn(args.search));
  table.container.addClass('with-search').prepend(row);
  frame.toggleClass('with-search', !isHidden);
}

function searchBox(paged: Loader): JQuery {
  const attributes = { placeholder: label('search'), 'aria-label': label('search'), autocomplete: 'off' };
  const box = input('search', 'search', paged.search, attributes);
  if (!isOn(paged.args.search)) return box.addClass('vHidden');
  let timer: number | undefined;

  const typed = (): void => {
    clearTimeout(timer);
    if (paged.hasLeft) return;
    if (paged.pending_search === true) {
      console.warn('waiting for search...');
      timer = window.setTimeout(typed, RETRY);
    } else if (!String(box.val()).trim() && paged.search) {
      paged.search = '';
      paged.rerender();
    } else timer = window.setTimeout(() => search(paged, String(box.val())), PAUSE);
  };
  // Pasted text, and the box's own cross, come without a key.
  return box.on('keyup input', typed);
}

function search(paged: Loader, text: string): void {
  if (text === paged.search || paged.hasLeft) return;
  paged.search = text;
  paged.reset();
  paged.pending_search = true;
  markSearching(paged);
  paged.manually_get();
}

function sizeSelect(paged: Loader, earlier: Loader | undefined): JQuery {
  if (earlier) paged.set_itemsPerPage(earlier.itemsPerPage);
  const onChange = (): void => {
    paged.set_itemsPerPage(String(list.val()));
    paged.rerender();
  };
  const list = selectField({ name: 'items', source: PAGE_SIZES, selected: paged.itemsPerPage, onChange });
  return div('select', list.attr('aria-label', label('qable_page_size')), { 'data-type': 'items' });
}
