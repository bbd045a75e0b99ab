import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { storage } from '../../../core/storage';
import { icons } from '../../icons/icons';
import { sayHits } from '../../say';
import { asButton } from '../as-button';
import { div } from '../element';
import { icon } from '../icon';
import { input } from './input';

type ListCallback = ((list: JQuery) => void) | Unset;

export interface Search {
  /** Without one the box filters what it stands in. */
  list?: JQuery | Unset;
  /** Selects the items; all children by default. */
  items?: string | Unset;
  /** The items may lie at any depth. */
  deep?: unknown;
  /** Has the box remember its text under this name. */
  remember?: string | Unset;
  onRestore?: ((field: JQuery, text: string) => void) | Unset;
  /** Tells of an item without a match whether it goes. */
  hideFilter?: ((item: JQuery) => unknown) | Unset;
  beforeSearch?: ListCallback;
  onCleared?: ListCallback;
  onSearched?: ListCallback;
  /** Searches in place of the box. */
  customSearch?: ((text: string) => void) | Unset;
  disabled?: unknown;
  /** Holds an item's text, in place of what it shows. */
  matchAttribute?: string | Unset;
  /** Only what an item shows counts, not its value. */
  disable_search_by_key?: boolean;
}

/** Search starts when the typing pauses. */
const PAUSE = 500;

/** A search box that leaves only the matching items of a list in sight. */
export function searchIn(search: Search): JQuery {
  const { list, items, hideFilter, beforeSearch, customSearch } = search;
  const { container, field } = searchBox();
  field.prop('disabled', isOn(search.disabled));

  const storageKey = search.remember ? `kesto-ele-search.${search.remember}` : '';
  const run = (): void => {
    const text = String(field.val()).toLowerCase();
    const place = list ? $(list) : container.parent();
    if (storageKey) storage.set(storageKey, text);
    if (beforeSearch) beforeSearch(place);
    if (customSearch) {
      customSearch(text);
      return;
    }
    const all = isOn(search.deep) ? place.find(items || '*') : place.children(items || '*');
    let hits = 0;
    for (const item of all.not(container)) {
      const isMatch = text !== '' && contains(textsOf(item, search), text);
      const isHidden = text !== '' && !isMatch && (!hideFilter || isOn(hideFilter($(item))));
      $(item).toggleClass('search-match', isMatch).toggleClass('displayNone', isHidden);
      hits += Number(isMatch);
    }
    if (text !== '') sayHits(hits);
    markSearching(field, container, text !== '');
    const done = text === '' ? search.onCleared : search.onSearched;
    if (done) done(place);
  };

  let pending = 0;
  field.on('keyup change input', () => {
    clearTimeout(pending);
    pending = window.setTimeout(run, PAUSE);
  });
  if (storageKey) restore(field, storage.get(storageKey), search.onRestore);
  return container;
}

/** The input of a search in its box, which doesn't search yet. */
export function searchBox(): { container: JQuery; field: JQuery } {
  const field = input('search', 'text', '', { placeholder: label('search'), autocomplete: 'chrome-off', tabindex: -1 });
  field.addClass('kesto-ele-search').attr('aria-label', label('search'));
  const container = div('kesto-ele-search-container', field);
  // The field stands outside the order of tabs, so that no dialog opens a screen keyboard by itself. Its box leads to it.
  container.attr('tabindex', 0).on('focus', () => void field.trigger('focus'));
  field.on('focus blur', (event) => void container.attr('tabindex', event.type === 'focus' ? -1 : 0));
  return { container, field };
}

function textsOf(item: Element, { matchAttribute, disable_search_by_key }: Search): string {
  const text = matchAttribute ? item.getAttribute(matchAttribute) : item.textContent;
  const value = disable_search_by_key === true ? '' : item.getAttribute('data-value');
  return `${text ?? ''}\n${value ?? ''}`.toLowerCase();
}

/** While items are left out, a cross in the box brings them back. */
function markSearching(field: JQuery, container: JQuery, isSearching: boolean): void {
  field.add(container).toggleClass('kesto-searching', isSearching);
  container.children('.kesto-search-restore').remove();
  if (!isSearching) return;
  const cross = asButton(div('kesto-search-restore', icon(icons.close), { 'aria-label': label('delete') }));
  cross.on('click', () => void field.val('').trigger('keyup').trigger('focus')).appendTo(container);
}

function restore(field: JQuery, text: string, onRestore: Search['onRestore']): void {
  if (onRestore) onRestore(field, text);
  else if (text) setTimeout(() => field.val(text).trigger('keyup'), 200);
}
