import { BETA_CLUSTER, HOSTS, PUSH, pageAddresses, WEATHER } from '../pure/deployment';
import { isBeta } from '../pure/server-bases';

const addresses = pageAddresses();
const { registerDomain } = addresses;
// Main servers without a station web beside them answer for it.
const { stationHost = registerDomain === HOSTS.mainWeb ? HOSTS.station : registerDomain } = addresses;

export const protocol = addresses.scheme;

/** Push service; the white-label reply brings each app's own key. */
export const qk_options = {
  oneSignal: { KEY: PUSH.app, original_KEY: PUSH.app, GoogleProjectKey: PUSH.project },
  qk_app_icon: '',
};

const base = (host: string): string => `${protocol}//${host}/`;

const uri = {
  wp: base(registerDomain),
  wp2: base(stationHost),
  wp_dev: base(HOSTS.developer),
  wp2_dev: base(HOSTS.developer),
  srv: base(HOSTS.auth),

  /** Base of the delivered files. On a device it depends on the base of the main servers. */
  eu1(main?: string): string {
    if (!globalThis.isDeviceApp) {
      if (location.host === HOSTS.developerWeb) return '/';
      return location.host ? addresses.delivery : `http://${HOSTS.developerWeb}/`;
    }
    const servers = main || uri.wp;
    if (isBeta()) return `${servers.replace('beta', `cdn.${BETA_CLUSTER}`)}app/`;
    // One label, and no more: any script can have stored an address there.
    const [cluster] = /^[a-z\d-]+$/i.exec(vrel.cookie.get('localUser.bestLocation')) ?? ['eu1'];
    const [, domain, ending] = servers.split('.');
    return `https://cdn.${cluster}.${domain}.${ending}app/`;
  },

  /** Opens the station's web pages as the staff member who is logged in. Holds both login tokens: never log it. */
  wp_iframe(link?: string): string {
    const start = uri.wp2 === base(registerDomain) ? base(stationHost) : uri.wp2;
    const locale = vrel.cookie.get('lang') === 'de' ? 'de-ch' : 'en-us';
    const [token1, token2] = ['x-kesto-token1', 'x-kesto-token2'].map((key) =>
      encodeURIComponent(vrel.cookie.get(key)),
    );
    return `${start}login/${locale}/?u=${token1}&u2=${token2}${link ? `&${link}` : ''}`;
  },

  /** Base of the main servers. */
  getPlatform(): string {
    return options.mod.dev && location.host === HOSTS.developerWeb ? uri.wp_dev : uri.wp;
  },
};

export const options = {
  version: __VERSION__,
  mod: { dev: true },
  uri,
  hostedService: addresses.hostedService,
  weather: addresses.weather ?? WEATHER,
};
