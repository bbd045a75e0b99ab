import { hashCode } from '../../pure/hash-code';
import { PAIRING } from '../../pure/pairing-mark';
import { styles } from '../content/colour-sheet';
import { css } from '../core/style-tags';
import { embedded } from '../ui/tokens';

/** Registers what the app itself adds to the hooks that plug-ins use too. */
export function makeReady(): void {
  registerAddressHooks();
  registerContent();
  kesto_register_qrcode_unique_identifier(PAIRING, (code: string) => {
    vrel.plugins.connectToMobileAppWithQrCode.readQrCode(code);
  });
  vrel.app.ready(() => styles());
}

const BARS = '.kesto-element-bars';
const HEADERS = '.kesto-element-headers';

/** What an address parameter hides where the app is embedded: selectors by the id of their style sheet. */
const HIDDEN: Record<string, Record<string, string>> = {
  'no-social': { 'kesto-element-bars': BARS },
  'no-basket': {
    'icon-basket': `${HEADERS} [data-designer="icon_basket"]`,
    'basket-count': `${HEADERS} [data-designer="basket_count"]`,
  },
  'no-notification': {
    'icon-notification': `${HEADERS} [data-designer="icon_notification"]`,
    'notification-count': `${HEADERS} [data-designer="notification_count"]`,
  },
  'no-header': { 'kesto-element-headers': HEADERS },
};

/** What has the app's ground colour. Intro slides have their own. The selectors win over those of the colour sheet. */
const GROUNDS = 'html body, #main[data-designer-group="containers"], #content#content:not(.splashed)';

/** A name, or one function of plain values. `CSS.supports` alone takes anything that holds a `var()`, pictures too. */
const COLOUR = /^(#?\w+|(rgba?|hsla?|hwb|(ok)?l(ab|ch)|color)\([\w .,%/-]*\))$/i;

function registerAddressHooks(): void {
  for (const [parameter, sheets] of Object.entries(HIDDEN))
    kesto_register_uri_parameter(parameter, 1, () => {
      for (const [id, selector] of Object.entries(sheets))
        css.new(`${selector} { display: none !important; visibility: hidden !important; }`, hashCode(id));
    });
  kesto_register_uri_parameter('bg', '', (colour: unknown) => {
    if (typeof colour !== 'string' || !COLOUR.test(colour) || !CSS.supports('color', colour)) return;
    embedded.background = colour;
    css.new(
      `${GROUNDS} { background: ${colour} !important; background-color: ${colour} !important; }`,
      hashCode('background'),
    );
  });
}

const isLoggedIn = (): boolean => login.isLoggedIn();
const isStation = (): boolean => app.station_enabled === true;
const isCustomer = (): boolean => app.customer_enabled === true;

/** Videos have a picture of their own id. */
const copyVideoPictures = (): void => {
  for (const [id, { src }] of Object.entries(videos)) pics[id] = src;
};

const unpackDesign = (): void => {
  const [first] = Object.values<any>(localCache.design ?? {});
  if (first?.design_value) localCache.design = first.design_value;
};

/** A guest goes on to other members of a group, and takes them along. */
const markOrders = (): void => {
  if (isStation()) return;
  const rows = Object.values(orders).flatMap((groups) =>
    Object.values(groups).flatMap((group) => Object.values(group)),
  );
  for (const row of rows) row._host ??= getFqdn(true);
};

/** Some servers write an offer without entries as a list, which would lose those that are added. */
const openTray = (): void => {
  for (const [offerId, held] of Object.entries(basket)) if (Array.isArray(held)) basket[offerId] = { ...held };
};

type Entity = [scope: string, entity: string, member: string, condition?: () => boolean, written?: () => void];

/** Which member of a content reply goes where, in the order in which they are written. */
const CONTENT: Entity[] = [
  ['global_settings', '', 'colors'],
  ['localCache', 'articles', 'a'],
  ['localCache', '__STATIC_SETTINGS__', ''],
  ['localCache', 'stations', 'stations', isLoggedIn],
  ['localCache', 'cats', 'c'],
  ['localCache', 'cats', 'categories'],
  ['localCache', 'offers', 'o'],
  ['localCache', 'resources', 't'],
  ['localCache', 'optionsgroups', 'optg'],
  ['localCache', 'options', 'opt'],
  ['localCache', 'app_forms', 'f'],
  ['pics', '', 'pics'],
  ['videos', '', 'vids', undefined, copyVideoPictures],
  ['videos', '', 'videos', undefined, copyVideoPictures],
  ['docs', '', 'docs'],
  ['locales', '', 'locales'],
  ['app', 'station_perms', 'perm', isStation],
  ['app', 'station_opts', 'station_opts', isStation],
  ['orders', '', 'orders', isLoggedIn, markOrders],
  ['localCache', 'buildings', 'buildings', isStation],
  ['basket', '', 'basket', isCustomer, openTray],
  ['messages', '', 'messages', isCustomer],
  ['loc', '', 'location', isCustomer],
  ['localCache', 'locs', 'locs', isStation],
  ['localCache', 'design', 'design', isCustomer, unpackDesign],
];

function registerContent(): void {
  for (const entry of CONTENT) kesto_register_entity(...entry);
}
