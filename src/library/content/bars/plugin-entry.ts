import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { guarded } from '../../../pure/run-all';
import type { Text } from '../../../types/content';
import { getText } from '../../core/get-text';
import { firebase } from '../../identity/firebase';
import { part } from '../../ui/elements/part';
import { closesOpened } from '../bottom-bar/second-tap';
import { play } from '../play';

/** Entries bring settings of their own. */
declare let global_settings: Record<string, any>;

/** Other names for the members that the app's owner sets, and what stands in for those that are missing. */
interface EntryOptions {
  settingName?: string;
  settingNameEnable?: string;
  settingNameType?: string;
  settingNameUseImage?: string;
  settingNameImage?: string;
  settingNameCustomTitle?: string;
  settingNameTitle?: string;
  iconName?: string;
  /** Used instead of the setting. */
  settings?: string | Record<string, any>;
  defaultType?: 'bottom_bar' | 'top_bar' | 'profile';
  defaultSide?: 'left' | 'middle' | 'right';
  customColor?: string;
  topBarIconName?: string;
  topBarCounterName?: string;
  counter?: boolean;
  counterFunction?: () => unknown;
  counterCondition?: () => unknown;
  /** Changes the whole bar after the entry was added. */
  content?: (bar: JQuery) => JQuery;
  /** Who may see the entry, as in the options of an article. */
  requiresAuth?: string | Record<string, any>;
  onProfilePageLoad?: () => void;
}

interface Entry {
  name: string;
  icon: string;
  title: Text;
  realUserOnly: boolean;
  needsAccessSetting: boolean;
  /** Only true itself shows the entry. */
  condition?: (() => boolean) | null | false | '';
  click: (element: JQuery) => void;
  options: EntryOptions;
}

type Bar = 'bars' | 'headers';
type Place = Bar | 'profile';

/** The parts of the top header, by the side that the owner chose. */
const HEADER_PARTS: Record<string, string> = { left: 'menu_container', middle: 'logo_container' };

/**
 * Offers a feature of a plug-in to customers, where the app's owner wants it: in the bottom bar, in the top header or
 * on the profile page. Owners may move it while the app runs, so it is registered at all three places.
 */
export function kesto_extend_bottom_top_profile(
  name: string,
  icon: string,
  title: Text,
  realUserOnly: boolean,
  needsAccessSetting: boolean,
  condition: Entry['condition'],
  click: Entry['click'],
  options?: EntryOptions | null | false | '',
): void {
  const entry = { name, icon, title, realUserOnly, needsAccessSetting, condition, click, options: options || {} };
  const { title: firstTitle, icon: firstIcon, useImage, image } = accessTo(entry);

  for (const bar of ['bars', 'headers'] as const) {
    kesto_extend_template('mobile', bar, name, (element: JQuery) => addTo(bar, element, entry));
    for (const [method, fn] of Object.entries(instanceMethods(bar, entry)))
      kesto_extend_play(bar, name, 'methods', method, fn);
  }
  kesto_extend_profile_page(
    name,
    firstTitle,
    firstIcon,
    useImage ? image : '',
    click,
    () => isShownAt('profile', entry),
    () => entry.options.onProfilePageLoad?.(),
  );
}

/** Where and how the owner wants the entry at this moment. */
function accessTo({ name, icon, title, options }: Entry) {
  const settings = parseJson(options.settings || global_settings[options.settingName || `${name}_mobile_access_type`]);
  const member = (givenName: string | undefined, usualName: string): any => settings[givenName || usualName];
  const hasOwnTitle = isOn(member(options.settingNameCustomTitle, `${name}_custom_title`));
  return {
    type: member(options.settingNameType, 'type') || options.defaultType,
    side: settings[`${name}_top_bar_side`] || options.defaultSide,
    icon: String(member(options.iconName, `${name}_icon`) || icon),
    useImage: isOn(member(options.settingNameUseImage, `${name}_use_image`)),
    image: member(options.settingNameImage, `${name}_image`) ?? '',
    title: hasOwnTitle ? getText(member(options.settingNameTitle, `${name}_title`), true) : title,
  };
}

function isShownAt(place: Place, entry: Entry): boolean {
  const { name, options, condition } = entry;
  if (entry.needsAccessSetting && !isOn(global_settings[options.settingNameEnable || `${name}_mobile_access`]))
    return false;
  if (condition && guarded(condition) !== true) return false;
  if (placeOf(accessTo(entry).type) !== place) return false;
  if (entry.realUserOnly && !firebase.auth.isRealUser()) return false;
  const isChecked = place === 'profile' && !isUnset(options.requiresAuth);
  return !(isChecked && play.methods._all.requiresAuth(visibilityRules(options), true));
}

function placeOf(type: unknown): Place {
  if (type === 'bottom_bar') return 'bars';
  return type === 'top_bar' ? 'headers' : 'profile';
}

const visibilityRules = ({ requiresAuth }: EntryOptions): string =>
  typeof requiresAuth === 'string' ? requiresAuth : JSON.stringify(requiresAuth);

/** Names by which the platform's designer addresses the parts of an entry. */
function designerNames(bar: Bar, { name, options }: Entry) {
  return bar === 'bars'
    ? { entry: `bar_${name}`, icon: `${name}_icon`, text: `${name}_text`, counter: `${name}_counter` }
    : {
        entry: `header_${name}`,
        icon: options.topBarIconName || `${name}_icon`,
        text: `${name}_icon_text`,
        counter: options.topBarCounterName || `${name}_counter`,
      };
}

/** How a binding calls a method. The name of an entry need not be one that code can write, such as "e-bikes". */
const call = (method: string, given = ''): string => `this[${JSON.stringify(method)}](${given})`;

/** Draws the entry. What may change while the bar is shown is bound to methods of the bar's instance. */
function addTo(bar: Bar, element: JQuery, entry: Entry): JQuery {
  const { name, options } = entry;
  const { icon, useImage, side } = accessTo(entry);
  const names = designerNames(bar, entry);

  const hidden = [`displayNone: ${call(`${name}_condition`, 'global_settings')} !== true`];
  if (!isUnset(options.requiresAuth))
    hidden.push(`requiresAuth: requiresAuth(${JSON.stringify(visibilityRules(options))})`);
  const button = part('div', names.entry, {
    class: `kesto-element-${bar}-entry`,
    'v-on:click': call(`click_${name}`, '$event'),
    'v-bind:class': `{ ${hidden.join(', ')} }`,
    'v-bind:style': '{ width: getWidth() }',
  });
  if (useImage)
    button.append(
      part('div', `${name}_icon_image`, { 'v-bind:style': `{ backgroundImage: ${call(`${name}_getImage`)} }` }),
    );
  else
    button.append(
      part('i', names.icon, {
        class: icon,
        'v-bind:style': `{ color: ${call(`${name}_getIconColor`)}, backgroundColor: ${call(`${name}_getIconBackgroundColor`)} }`,
      }),
    );
  button.append(part('span', names.text, { ':html': call(`${name}_getText`) }));
  if (options.counter)
    button.append(
      part('div', names.counter, {
        'v-text': call(`getCounter${name}`),
        'v-bind:class': `{ hidden: ${call(`getCounterCondition${name}`)} !== true }`,
      }),
    );

  const place = HEADER_PARTS[side] ?? 'icon_container';
  (bar === 'bars' ? element : element.find(`[data-designer="${place}"]`)).append(button);
  return options.content ? options.content(element) : element;
}

function instanceMethods(bar: Bar, entry: Entry): Record<string, (event?: Event) => unknown> {
  const { name, options } = entry;
  const usual = (): string => (bar === 'bars' ? 'var(--on-bar)' : global_settings.mobile_basket_color);
  const color = (): string => options.customColor || global_settings[`${name}_color`] || usual() || '';
  // The glyphs of the app's own icon font are cut out of their background.
  const isCutOut = (): boolean => accessTo(entry).icon.includes('kesto-icon');
  return {
    [`${name}_condition`]: () => isShownAt(bar, entry),
    [`click_${name}`]: (event) => {
      // The header's menu calls without an event.
      const element = $(
        (event?.currentTarget as HTMLElement) ?? `[data-designer="${designerNames(bar, entry).entry}"]`,
      );
      if (bar === 'headers' || !closesOpened(name)) entry.click(element);
    },
    [`${name}_getText`]: () => getText(accessTo(entry).title),
    [`${name}_getIconColor`]: () => (isCutOut() ? '' : color()),
    [`${name}_getIconBackgroundColor`]: () => (isCutOut() ? color() : ''),
    [`${name}_getImage`]: () => `url(${JSON.stringify(accessTo(entry).image)})`,
    ...(options.counter && {
      [`getCounter${name}`]: () => guarded(() => (options.counterFunction ? options.counterFunction() : 0)),
      [`getCounterCondition${name}`]: () =>
        guarded(() => (options.counterCondition ? options.counterCondition() : true)),
    }),
  };
}
