import { isOn } from '../../../pure/flag';
import type { Settings } from '../../../types/settings';
import { deferredScripts } from '../../core/deferred-scripts';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import { boundImage } from '../renderer/bound-image';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';
import { addBlock, entriesOf, entryOf } from '../renderer/template';
import type { Instance } from '../view/view';

/** Each is the key of its word too. */
const FLAGS = ['sponsored', 'hot', 'new'] as const;
type Flag = (typeof FLAGS)[number];

function getPicture(tile: JQuery, { args }: Drawing): JQuery {
  const bindings = { ...onTap(args, 'hotel_pic'), 'v-bind:class': '{ displayNone: !picture_path }' };
  return tile.append(part('div', 'hotel_pic', bindings, boundImage('picture_path')));
}

/** Names and places come from other businesses: they are shown as text. */
function groupTile(tile: JQuery, drawing: Drawing): JQuery {
  const text = (name: string, method: string): JQuery => part('div', name, { 'v-text': `${method}()` });
  const flag = (name: string): JQuery =>
    part('div', `flag_${name}`, {
      class: 'flag',
      'v-bind:class': `{ visible: isFlagVisible('${name}') }`,
      'v-text': `getFlag('${name}')`,
    });
  const about = part('div', 'hotel_container', {}, [
    text('hotel_name', 'getTitle'),
    part('div', 'hotel_info', {}, [text('hotel_country', 'getCountry'), text('hotel_city', 'getCity')]),
    part('div', 'hotel_stars', { ':html': 'getStars()' }),
  ]);
  addBlock('hotels', 'getPicture', tile, drawing);
  return tile.append(part('div', 'text_container', {}, [about, ...FLAGS.map(flag)]));
}

/** What the group's owner chose to show of its members. */
const isShown = (setting: keyof Settings): boolean => isOn(whitelabel.data.settings.global_settings?.[setting]);

interface Member {
  name: string;
  fullName: string;
  country?: string;
  city: string;
  flag_stars: number | string;
  [flag: `flag_${string}`]: unknown;
}

/** The instance holds the member's entry in the group's list. */
const methods = {
  getTitle(this: Member): string {
    return (isShown('qk_hotelgroup_useFullName') && this.fullName) || this.name;
  },
  getCountry(this: Member & Instance): string | undefined {
    if (!isShown('qk_hotelgroup_showCountry')) return undefined;
    if (!this.country) return '';
    if (deferredScripts.isThere('deferred')) return getCountryName(this.country) || '';
    // The list of members may be the first screen: the names of countries follow it.
    deferredScripts.when('deferred', () => this.$forceUpdate());
    return '';
  },
  getCity(this: Member): string | undefined {
    return isShown('qk_hotelgroup_showCity') ? this.city : undefined;
  },

  /** They appear one after another, from the last to the first. */
  getStars(this: Member): string | undefined {
    const count = Number(this.flag_stars) || 0;
    if (count <= 0) return undefined;
    const star = (index: number): string =>
      icon(`${globalThis.icon.star} animated bounceIn delay-${count - index}`, { 'data-designer': 'star' });
    return Array.from({ length: count }, (_, index) => star(index)).join('');
  },

  getFlag(this: Member, name: Flag): string {
    return methods.isFlagVisible.call(this, name) ? label(name) : '';
  },
  isFlagVisible(this: Member, name: Flag): boolean {
    return isOn(this[`flag_${name}`]);
  },
};

export const groupTiles = {
  templates: { _all: entriesOf({ getPicture }), hotels: entryOf(groupTile) },
  methods: { _all: methods },
};
