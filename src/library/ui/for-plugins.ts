// Plug-ins pass arguments by position. Our own code calls what lies behind.
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { type Search, searchIn } from './elements/controls/search';
import { type Progress, progressMarkup } from './elements/display/progress';

/** The markup of a progress bar. */
export function progressBar(
  percent: Progress['percent'],
  classes?: Progress['classes'],
  centred?: unknown,
  thin?: unknown,
  coloured?: unknown,
  reversedColours?: unknown,
): string {
  return progressMarkup({ percent, classes, centred, thin, coloured, reversedColours });
}

/** A search box that leaves only the matching items of a list in sight. */
export function search(
  list?: Search['list'],
  items?: Search['items'],
  storageName?: string | Unset,
  remember?: unknown,
  hideFilter?: Search['hideFilter'],
  onCleared?: Search['onCleared'],
  onSearched?: Search['onSearched'],
  onRestore?: Search['onRestore'],
  deep?: unknown,
  beforeSearch?: Search['beforeSearch'],
  customSearch?: Search['customSearch'],
  disabled?: unknown,
  matchAttribute?: string | Unset,
  options?: Pick<Search, 'disable_search_by_key'> | Unset,
): JQuery {
  const hooks = { hideFilter, onCleared, onSearched, onRestore, beforeSearch, customSearch };
  const name = isOn(remember) && storageName;
  return searchIn({ ...(options || {}), ...hooks, list, items, remember: name, deep, disabled, matchAttribute });
}
