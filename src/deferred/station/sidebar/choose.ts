import { isUnset } from '../../../pure/nothing';
import { activate } from './drawer';
import { type Build, type Entry, isAlwaysOpen, runClick } from './entry';
import { record } from './history';
import { column, entriesWithId, lines, markGroup, menus, panelOf, reveal } from './parts';
import { rememberOpened } from './remembered';

/** Opens or closes a menu, and runs what it does itself. One that holds a single line leads straight to it. */
export function pressMenu(menu: JQuery, entry: Entry, build: Build): void {
  const hasChildren = menu.children('.top, .subtop').length > 0;
  if (hasChildren && menu.hasClass('active')) {
    if (!isAlwaysOpen(entry)) {
      setOpen(menu, false);
      if (build.remembersOpened) rememberOpened(entry.id, false);
    }
  } else if (hasChildren) {
    setOpen(menu, true);
    const inside = lines(menu);
    const isLeading = !build.isOpeningFirst && !build.remembersOpened;
    if (inside.length === 1 && isLeading && !globalThis.$KESTO_SIDEBAR_PREVENT_DOUBLE_CLICK) inside.trigger('click');
    if (build.remembersOpened) rememberOpened(entry.id, true);
    globalThis.$KESTO_SIDEBAR_PREVENT_DOUBLE_CLICK = false;
  }
  if (!build.isOpeningFirst) runClick(entry.click);
}

export function setOpen(menu: JQuery, isOpen: boolean): void {
  menu.toggleClass('active', isOpen).children('.top, .subtop').toggleClass('displayNone', !isOpen);
  menu.children('span').attr('aria-expanded', String(isOpen));
}

/** What was handed to the module that the next line opens. */
let hasParameters = false;

/** Makes a line the selected one, shows where it stands, and opens what it stands for. */
export function pressLine(line: JQuery, entry: Entry, build: Build): void {
  const isOnlyRun = takeMark(line, 'no-activation') || !!entry.no_activation;
  const staysNarrow = takeMark(line, 'no-expand') || !!entry.neverExpand;
  if (!isOnlyRun) {
    if (build.withHistory) record(entry.id, line.attr('data-title'));
    for (const menu of line.parents('.top').slice(0, 2)) if (!$(menu).hasClass('active')) openAround($(menu));
    if (staysNarrow) markGroup(panelOf(line).attr('data-group'));
    else reveal(line);
    lines().removeClass('active').removeAttr('aria-current');
    line.addClass('active').attr('aria-current', 'page');
    activate();
  }
  if (!takeMark(line, 'keep-module-back-fn')) globalThis.$KESTO_REGISTER_MODULE_BACK_FUNCTION = undefined;
  if (!hasParameters) globalThis.$SidebarParameters = undefined;
  runClick(entry.click);
}

/** One click's own wishes stand on the line, and are gone with it. */
function takeMark(line: JQuery, name: string): boolean {
  const isSet = line.attr(name) === '1';
  line.removeAttr(name);
  return isSet;
}

/** A menu that holds a single line must not choose it once more. */
function openAround(menu: JQuery): void {
  globalThis.$KESTO_SIDEBAR_PREVENT_DOUBLE_CLICK = true;
  pressTitle(menu);
}

const pressTitle = (menu: JQuery): JQuery => menu.children('span').trigger('click');

/** Chooses a line or opens a menu for code that leads somewhere, and then a second line. */
export function choose(
  entryId: unknown,
  subEntryId?: unknown,
  keepBackFn?: boolean,
  _unused?: unknown,
  params?: unknown,
  noActivation?: boolean,
): void {
  hasParameters = !isUnset(params);
  if (hasParameters) globalThis.$SidebarParameters = params;

  try {
    const [line, menu] = [entriesWithId(lines(), entryId), entriesWithId(menus(), entryId)];
    if (line.length) {
      if (keepBackFn) line.attr('keep-module-back-fn', 1);
      if (noActivation) line.attr('no-activation', 1);
      line.trigger('click');
      if (!noActivation) column().scrollTo(line, 0, 200);
    } else if (menu.length) {
      if (!menu.hasClass('active')) pressTitle(menu);
      reveal(menu);
      column().scrollTo(menu, 0, 200);
    }
    if (!isUnset(subEntryId)) entriesWithId(lines(), subEntryId).trigger('click');
  } finally {
    hasParameters = false; // also when the module has failed to open
  }
}
