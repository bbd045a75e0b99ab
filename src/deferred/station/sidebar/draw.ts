import { elements } from '../../../library/core/elements';
import { getText } from '../../../library/core/get-text';
import { asButton, setOff } from '../../../library/ui/elements/as-button';
import { div, newElement } from '../../../library/ui/elements/element';
import { eachListed } from '../../../pure/each-listed';
import { hashCode } from '../../../pure/hash-code';
import { isUnset } from '../../../pure/nothing';
import { rightClick as contextMenu } from '../../ui/context-menu';
import { pressLine, pressMenu, setOpen } from './choose';
import { type Build, type Entry, isAlwaysOpen } from './entry';
import { isAllowed, isMenuAllowed } from './permissions';
import { isRemembered } from './remembered';

/** Draws entries into the panel of a group, or into a menu, which hides them until it opens. */
export function drawEntries(entries: Entry[], container: JQuery, build: Build, isFirst = false): void {
  eachListed(entries, 'the side menu', (entry) => {
    const draw = Object.entries(BLOCKS).find(([type]) => type === entry.type)?.[1];
    if (draw) container.append(draw(entry));
    else if (entry.type === 'menu') drawMenu(entry, container, build, isFirst);
    else drawLine(entry, container, build, isFirst);
  });
}

const BLOCKS: Record<string, (entry: Entry) => JQuery> = {
  title: (entry) => div('kesto-block text-center fw-600 text-uppercase sidebar-block-title', shown(entry.title)),
  seperator: () => div('subtop displayNone seperator'),
  content: (entry) => div('kesto-block', entry.content?.()).attr('style', entry.style ?? null),
};

function drawMenu(entry: Entry, container: JQuery, build: Build, isFirst: boolean): void {
  const derived = `${container.attr('data-kesto-id') ?? ''}-${hashCode(JSON.stringify(entry.title ?? ''))}`;
  const id = isUnset(entry.id) ? derived : entry.id;
  if (!isMenuAllowed(id, entry.entries)) return;

  const title = asButton(titleOf(entry, 'top-badge')).attr('aria-expanded', 'false');
  const visual = visualOf(entry, entry.icon_style);
  const menu = div('top', [entry.iconBg && div(`icon-bg ${entry.iconBg}`), visual, title], notes(entry, id, isFirst));
  menu.toggleClass('with-icon-bg', !!entry.iconBg).toggleClass('displayNone', !isFirst);
  menu.addClass(entry.class ?? '');
  title.add(visual).on('click', () => pressMenu(menu, entry, build));
  if (entry.rightClick) onRightClick(title.add(visual), menu, entry);

  const place = entry.prepend ? container.children('.top').first().nextAll().eq(1) : $();
  if (place.length) menu.insertAfter(place);
  else menu.appendTo(container);
  drawEntries(entry.entries ?? [], menu, build);
  if (isAlwaysOpen(entry)) title.trigger('click');
  if (entry.summaryText) menu.attr('data-summary-text', shown(entry.summaryText));
  if (entry.sort) {
    sortByTitle(menu);
    menu.append(menu.children('.add-new'));
  }
  if (build.remembersOpened && isRemembered(entry.id)) setOpen(menu, true);
}

function drawLine(entry: Entry, container: JQuery, build: Build, isFirst: boolean): void {
  if (!isAllowed(entry.id)) return;
  const title = titleOf(entry, 'subtop-badge').append(entry.buttons ?? []);
  const line = asButton(div('subtop', [visualOf(entry), title], notes(entry, entry.id ?? '', isFirst)));
  line.attr({ 'data-kesto-mod': entry.mod ?? '', 'data-history-id': (line.attr('data-title') ?? '').split(' ')[0] });
  line.addClass(entry.class ?? '').toggleClass('displayNone', container.closest('.top').length > 0);
  setOff(line, !!entry.disabled).toggleClass('force-hidden', !!entry.hide);
  line.toggleClass('active', entry.active === true);
  line.on('click', () => pressLine(line, entry, build));
  if (entry.rightClick) onRightClick(line, line, entry);
  line.appendTo(container);
}

/** Titles are texts by language, or text keys. */
export const shown = (text: unknown): string => getText(text, true);

function titleOf(entry: Entry, badgeClass: string): JQuery {
  const badge = !isUnset(entry.badge) && newElement('strong', entry.badge, `${badgeClass} ${entry.badge_class ?? ''}`);
  return newElement('span', [shown(entry.title), badge]);
}

function visualOf(entry: Entry, style?: string): JQuery {
  if (entry.image) return newElement('img').attr({ src: entry.image, alt: '' });
  return newElement('i', '', entry.icon, style ? { style } : null);
}

/** What searches and the station read of an entry. */
const notes = (entry: Entry, id: unknown, isFirst: boolean): Record<string, unknown> => ({
  'data-kesto-id': id,
  'data-title': shown(entry.title),
  'data-is-first': Number(isFirst),
  'data-tags': entry.tags ?? '',
  'data-desc': shown(entry.desc),
});

function onRightClick(target: JQuery, element: JQuery, { rightClick }: Entry): void {
  contextMenu.bind(target, (event) => rightClick?.(element, event));
}

/** Orders menus and lines, below all other blocks. */
export const sortByTitle = (container: JQuery): JQuery =>
  elements.sort(container, '> .top, > .subtop', 'data-title', false, true);
