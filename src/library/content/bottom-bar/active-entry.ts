import { own } from '../../../pure/own';
import { categoryTarget } from '../../../pure/rows/category';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { shownPage } from '../../core/active';
import { barDialogs } from '../../ui/modal/stack';

/** Entries that were marked, the latest first. */
let marked: string[] = [];

/** Marks the entry of what is open. From then on the mark follows pages and dialogs. */
export function setActive(name?: string): void {
  const bar = $('.kesto-element-bars');
  bar.find('.active').removeClass('active');
  bar.find('[aria-current]').removeAttr('aria-current');
  if (!name) return;
  entryOf(name).addClass('active').attr('aria-current', 'true');
  marked = [name, ...marked.filter((other) => other !== name)];
  kesto_create_global_interval(name, () => {
    check([name]);
    return true;
  });
}

/** Puts the marks right at once, after a page was turned or a dialog closed. */
export const renewMarks = (): void => check(marked);

function check(names: string[]): void {
  for (const name of names) entryOf(name).toggleClass('active', isActive(name));
  showLatest();
}

const entryOf = (name: string): JQuery => $(`.kesto-element-bars [data-designer="bar_${name}"]`);

function isActive(name: string): boolean {
  const category = shownPage()?.dataset.category;
  if (isHome(name)) return sameId(category, 0);
  return isPage(name) ? sameId(category, linkedCategory(name)) : barDialogs().length > 0;
}

const isHome = (name: string): boolean => name.includes('bottom_bar_home');
const isPage = (name: string): boolean => isHome(name) || name.includes('bottom_bar_category');

function linkedCategory(name: string): Id {
  const id = name.replace('bottom_bar_category_', '');
  return categoryTarget(id, own(localCache.cats, id));
}

/**
 * A page and a dialog above it may both have an entry. Only the dialog's stands out, also when the page was marked later,
 * and of several the one that was opened last. A category without an entry lies below "Home".
 */
function showLatest(): void {
  const active = marked.filter((name) => entryOf(name).hasClass('active'));
  const latest = active.find((name) => !isPage(name)) ?? active[0] ?? marked.find(isHome);
  const entry = latest ? entryOf(latest) : $();
  $('.kesto-element-bars [aria-current]').not(entry).removeAttr('aria-current');
  entry.attr('aria-current', 'true');
}
