import type { Content } from '../../../library/ui/elements/element';

/** A text by language, or a text key. */
type Text = string | Record<string, string>;

/** A function, or the name of a plug-in's registered one as `plugin.name`. Text never runs as code. */
type Click = (() => void) | string;

type RightClick = (element: JQuery, event: JQuery.TriggeredEvent) => void;

/** The groups of the station's menu by key, in the order in which they show. */
export type SidebarData = Record<string, Group>;

export interface Group {
  icon?: string;
  color?: string;
  title?: string;
  description?: Text;
  badgeText?: string;
  onClick?: () => void;
  /** A click selects the group's first line and leaves the menu narrow. */
  neverExpand?: boolean;
  sort?: boolean;
  keepIfEmpty?: boolean;
  onEmpty?: Text;
  entries?: Entry[];
}

/** A line that opens something, unless its type says otherwise. */
export interface Entry {
  type?: 'menu' | 'title' | 'seperator' | 'content' | (string & {});
  id?: string | number;
  title?: Text;
  icon?: string;
  /** Takes the icon's place. */
  image?: string;
  class?: string;
  badge?: Content;
  badge_class?: string;
  /** Words by which a search finds the entry. */
  tags?: string;
  desc?: Text;
  click?: Click;
  rightClick?: RightClick;

  // Menus
  entries?: Entry[];
  icon_style?: string;
  /** Classes of a coloured square behind the icon. */
  iconBg?: string;
  prepend?: boolean;
  /** The menu can't be closed. */
  showAlways?: boolean;
  show_always?: boolean;
  summaryText?: Text;
  sort?: boolean;

  // Lines
  mod?: string;
  disabled?: boolean;
  active?: boolean;
  hide?: boolean;
  buttons?: JQuery[];
  /** A click runs `click` and nothing else. */
  no_activation?: boolean;
  neverExpand?: boolean;

  // Blocks of content
  content?: () => Content;
  style?: string;
}

/** What one call of `init` asked for: its entries keep to that, whatever is built later. */
export interface Build {
  withHistory: boolean;
  remembersOpened: boolean;
  /** The first menu of a group opens by itself, and must not lead anywhere. */
  isOpeningFirst: boolean;
}

export const isAlwaysOpen = (entry: Entry): boolean => !!(entry.showAlways || entry.show_always);

/** Runs what an entry, or a plug-in's own entry, does when it is chosen. */
export function runClick(click: Click | undefined): void {
  if (typeof click === 'function') click();
  else if (click) {
    const [plugin, ...name] = click.split('.');
    kesto_call_function(plugin, name.join('.'));
  }
}
