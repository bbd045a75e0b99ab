import { asButton } from '../../../library/ui/elements/as-button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { keepFocus } from '../../../library/ui/focus';
import { eachListed } from '../../../pure/each-listed';
import { isUnset, type Unset } from '../../../pure/nothing';
import { guarded } from '../../../pure/run-all';
import { choose } from './choose';
import { drawEntries, shown, sortByTitle } from './draw';
import { drawerOperations } from './drawer';
import type { Build, Entry, Group, SidebarData } from './entry';
import { record } from './history';
import { drawer, entriesWithId, expand, lines, markGroup, menus, showPanel } from './parts';

/**
 * The menu of the station: a column of groups, and beside it what the chosen group holds. Whoever owns it describes it
 * in one record.
 */
export const sidebar = {
  ...drawerOperations,
  click: choose,
  history: record,

  /** Draws the menu; with `updateSidebar` or `restoreSidebar` it only swaps what one entry holds, or swaps it back. */
  init(
    sidebarData?: SidebarData | Entry[] | Unset,
    targetContainer?: JQuery | null,
    withHistoryFeature = false,
    rememberOpened = false,
    updateSidebar?: unknown,
    restoreSidebar?: unknown,
  ): void {
    const build = { withHistory: withHistoryFeature, remembersOpened: rememberOpened, isOpeningFirst: false };
    if (!isUnset(updateSidebar)) swapIn(updateSidebar, sidebarData as Entry[], build);
    else if (!isUnset(restoreSidebar)) swapOut(restoreSidebar);
    else drawAll((sidebarData || globalThis.$sidebar || {}) as SidebarData, targetContainer, build);
  },
};

function drawAll(data: SidebarData, target: JQuery | null | undefined, build: Build): void {
  if (drawer().length) drawer().empty();
  else {
    const attributes = { id: 'kesto-sidebar', 'data-kesto-version': '$KestovaCore$', role: 'navigation', tabindex: -1 };
    const made = div('', div('logo fleft'), attributes).appendTo(target ?? $('div.body div.wrapper'));
    keepFocus(made);
    made.on('keydown', ({ key }) => {
      if (key === 'Escape') sidebar.desktopClose();
    });
  }
  drawer().addClass(globalThis.$sidebar_classes ?? '');
  guarded(() => globalThis.$sidebar_onload?.());
  if (globalThis.$sidebar_title) drawer().append(div('top sidebar-title', globalThis.$sidebar_title));

  const [groups, panels] = [div('kesto-sidebar-group-top-left'), div('kesto-sidebar-right-container')];
  drawer().append(groups, panels);
  eachListed(data, 'the side menu', (group, key) => {
    const button = groupButton(key, group).appendTo(groups);
    const panel = div('kesto-sidebar-right-inner-container displayNone', '', { 'data-group': key }).appendTo(panels);
    fillPanel(panel, group, build);
    if (group.sort) sortByTitle(panel);
    if (!panel.children().length && !group.keepIfEmpty) {
      button.remove();
      return;
    }
    if (!panel.children().length && group.onEmpty) panel.append(emptyNote(group));
    button.on('click', () => pressGroup(button, panel, group));
    panel.on('refresh', (event) => {
      if (event.target === panel[0]) fillPanel(panel.empty(), group, build);
    });
  });
  drawer().toggleClass('single-group', groups.children().length === 1);
}

/** The group's first menu starts open, without leading anywhere. */
function fillPanel(panel: JQuery, group: Group, build: Build): void {
  drawEntries(group.entries ?? [], panel, build, true);
  build.isOpeningFirst = true;
  panel.children('.top').first().not('.active').children('span').trigger('click');
  build.isOpeningFirst = false;
}

function groupButton(key: string, group: Group): JQuery {
  const title = label(group.title ?? '');
  const hint = { tt: `<strong>${title}</strong><br>${shown(group.description)}` };
  const parts = [
    icon(group.icon ?? ''),
    newElement('span', title),
    group.badgeText && div('badge-text', group.badgeText),
  ];
  const button = div(`group-top ${group.color ?? ''}`, parts, isMobileSize() ? null : hint);
  return asButton(button.attr({ 'data-group': key, 'data-color': group.color ?? '' }));
}

const emptyNote = (group: Group): JQuery =>
  div('kesto-block opacity-7 p-10 text-center', [
    icon('kesto-icon kesto-icon-big kesto-icon-android-6 button-light'),
    '<br><br>',
    shown(group.onEmpty),
  ]);

function pressGroup(button: JQuery, panel: JQuery, group: Group): void {
  group.onClick?.();
  const isActive = button.hasClass('active');
  if (group.neverExpand) {
    markGroup(panel.attr('data-group'));
    expand(false);
    showPanel();
    lines(panel).first().attr('no-expand', 1).trigger('click');
  } else if (isActive) {
    button.removeClass('active');
    expand(false);
  } else {
    markGroup(panel.attr('data-group'));
    expand(true);
    showPanel(panel);
  }
}

const INSIDE = '.top, .subtop';

function swapIn(id: unknown, entries: Entry[], build: Build): void {
  const entry = entriesWithId(menus().add(lines()), id);
  entry.find('[data-update]').remove();
  entry.find(INSIDE).attr('data-original', 1).addClass('displayNone');
  drawEntries(entries, entry, build);
  entry.children(INSIDE).not('[data-original]').attr('data-update', 1).removeClass('displayNone');
}

function swapOut(id: unknown): void {
  const entry = entriesWithId(menus().add(lines()), id);
  entry.find('[data-update]').remove();
  entry.find(INSIDE).removeAttr('data-original').removeClass('displayNone');
}
