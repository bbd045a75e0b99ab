import { sameId } from '../../../pure/same-id';

// The parts of the station's menu as they stand in the page.

export const drawer = (): JQuery => $('#kesto-sidebar');

/** The lines of the menu, which open something. Separators are lines too. */
export const lines = (within = drawer()): JQuery => within.find('.subtop');
export const menus = (within = drawer()): JQuery => within.find('.top').not('.sidebar-title');

export function entriesWithId(elements: JQuery, id: unknown): JQuery {
  return elements.filter((_index, element) => sameId($(element).attr('data-kesto-id'), id));
}

/** What scrolls when a group has many entries. */
export const column = (): JQuery => drawer().find('.kesto-sidebar-right-container');

const PANEL = '.kesto-sidebar-right-inner-container';
export const panelOf = (element: JQuery): JQuery => element.closest(PANEL);

/** Widens the menu from the column of groups to what they hold, or narrows it. */
export function expand(isExpanded: boolean): void {
  drawer().add('#kesto-wrap').toggleClass('sidebar-expanded', isExpanded);
}

/** Shows the panel of one group, or none. */
export function showPanel(panel = $()): void {
  drawer().find(PANEL).not(panel).addClass('displayNone');
  panel.removeClass('displayNone');
}

export function markGroup(key: string | undefined): void {
  drawer()
    .find('.group-top')
    .each((_index, button) => void $(button).toggleClass('active', $(button).attr('data-group') === key));
}

/** Shows what lies in a hidden panel. */
export function reveal(element: JQuery): void {
  const panel = panelOf(element);
  if (!panel.hasClass('displayNone')) return;
  showPanel(panel);
  markGroup(panel.attr('data-group'));
  expand(true);
}
