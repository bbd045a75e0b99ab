import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { closeIcon } from '../../../library/ui/elements/close-icon';
import { box, type Text } from '../../../library/ui/elements/display/tiles';
import { type Attributes, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { closeSidePanels, openRightPanel } from './side-panel';

interface Entry {
  /** Without one the entry is a tile. */
  type?: 'title' | 'entry';
  id?: string | number;
  title?: Text;
  label?: Text;
  icon?: string;
  text?: Text;
  class?: string;
  active?: boolean;
  /** The content column keeps what it holds. */
  keepContainer?: boolean;
  click?: (content: JQuery) => void;
  clickFunction?: (content: JQuery) => void;
  condition?: () => unknown;
  iconIsImage?: boolean;
  latoFont?: boolean;
  attributes?: Attributes;
  thin?: boolean;
}
type Item = Entry | JQuery | HTMLElement;
type Given = Item | (() => Item[]);

/**
 * A screen of two columns: entries at the side, and the content that the chosen one draws. On phones the entries come in
 * a side panel.
 */
export function containerWithNavigation(
  entries: Given[] | Record<string, Given>,
  height?: string | number,
  navigationColumns?: number,
  noBorder?: unknown,
  fullscreen?: unknown,
  backButton?: unknown,
): JQuery {
  const columns = Number(navigationColumns || 2);
  const menu = asButton($(icon('ion-android-menu'))).attr('aria-label', label('menu'));
  const navigation = div(`col-md-${columns} right-container c-sidebar col-xs-none`);
  const content = div(`col-md-${12 - columns} col-xs-12 c-content left-container`);
  const container = div('kesto-ele-container-with-navigation', [
    div('mobile-head col-md-none', menu),
    navigation.toggleClass('no-border', isOn(noBorder)),
    content,
  ]).css('height', height || 'auto');

  const items = flatten(entries);
  /** The navigation column knows which entry is chosen; the side panel is drawn anew each time. */
  const inColumn = new Map<Item, JQuery>();
  const choose = (entry: Entry): void => {
    if (!isOn(entry.keepContainer)) content.empty();
    for (const name of marksOf(entry))
      for (const [other, element] of inColumn)
        if ((other as Entry).type === entry.type) element.toggleClass(name, other === entry);
    (entry.clickFunction ?? entry.click)?.(content);
  };

  for (const item of items) {
    const element = draw(item, choose);
    if (element) inColumn.set(item, element.appendTo(navigation));
  }
  menu.on('click', () => {
    const panel = openRightPanel({ withOverlay: true, wide: true });
    const list = div('kesto-ele-container-with-navigation').appendTo(panel);
    for (const item of items) {
      const element = draw(item, (entry) => {
        closeSidePanels();
        choose(entry);
      });
      if (!isRecord(item)) element?.on('click', closeSidePanels);
      for (const name of ['active', 'expanded']) element?.toggleClass(name, !!inColumn.get(item)?.hasClass(name));
      if (element) list.append(element);
    }
  });

  if (isOn(fullscreen)) {
    const close = (): void => void container.remove();
    // Phones hide the column, and need the way back as well.
    if (isOn(backButton)) for (const place of [navigation, menu.parent()]) place.prepend(wayBack(close));
    container.addClass('fullscreen').appendTo(document.body);
  }
  return container;
}

/** Functions give way to their entries. An entry without an id is known by its place. */
function flatten(entries: Given[] | Record<string, Given>): Item[] {
  const items = Object.entries(entries).flatMap(([id, entry]): Item[] => {
    if (typeof entry === 'function') return entry();
    return [isRecord(entry) ? { id, ...entry } : entry];
  });
  return items.filter((item) => item); // what a plug-in leaves out by a condition is null
}

function draw(item: Item, onClick: (entry: Entry) => void): JQuery | undefined {
  if (!isRecord(item)) return $(item as HTMLElement).clone(true, true);
  const entry = item as Entry;
  if (entry.condition && entry.condition() !== true) return undefined;
  if (entry.type === 'title') return div(`title ${entry.class ?? ''}`, textOf(entry));
  if (entry.type === 'entry') {
    const symbol = entry.icon && icon(entry.icon.includes('kesto-icon') ? `kesto-icon ${entry.icon}` : entry.icon);
    const row = div(`entry ${entry.class ?? ''}`, symbol ? `${symbol} ${textOf(entry)}` : textOf(entry));
    row.toggleClass('active', isOn(entry.active)).attr('data-id', entry.id ?? null);
    return asButton(row).on('click', () => onClick(entry));
  }
  if (entry.type || !entry.icon || !(entry.title || entry.label)) return undefined;
  const title = entry.title || getText(entry.label, true);
  const { text, iconIsImage, latoFont, attributes, thin } = entry;
  const tile = box(entry.icon, title, text, () => onClick(entry), iconIsImage, latoFont, attributes, thin);
  tile.find('.kesto-ele-box-text').addClass('fellipsis');
  return tile;
}

/** A plain title of a row is a text key. */
const textOf = ({ title, label }: Entry): string => getText(title || label, true);

function marksOf({ type, attributes }: Entry): string[] {
  if (type) return ['active'];
  const marks = { 'data-expandable': 'expanded', 'data-clickable': 'active' };
  return Object.entries(marks).flatMap(([name, mark]) => (attributes && name in attributes ? mark : []));
}

function wayBack(close: () => void): JQuery {
  return div('kesto-block', [btn('back-button', `${icon(icons.back)} ${label('back')}`, close), closeIcon(close)]);
}
