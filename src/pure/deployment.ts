import type { Addresses, Service, Services } from '../types/addresses';

/** What a build knows of the field. `$ADDRESSES` of the page replaces single addresses. */
const ADDRESSES: Addresses = {
  scheme: 'https:',
  registerDomain: 'www.vrelhaven.example',
  delivery: '/app/',
  hostedService: {
    apiKey: '',
    authDomain: 'vrelhaven.firebaseapp.com',
    databaseURL: 'https://vrelhaven.firebaseio.com',
    projectId: 'vrelhaven',
    storageBucket: 'vrelhaven.appspot.com',
  },
};

export const pageAddresses = (): Addresses => ({ ...ADDRESSES, ...globalThis.$ADDRESSES });

export const HOSTS = {
  auth: 'auth.vrelhaven.example',
  /** Serves as main server while a developer works on the page of `developerWeb`. */
  developer: 'dev.vrelhaven.example',
  developerWeb: 'devweb.vrelhaven.example',
  /** Answers for every app's cloud host meanwhile. */
  developerCloud: 'devcloud.vrelhaven.example',
  beta: 'beta.vrelhaven.example',
  /** The platform's own web site. */
  mainWeb: 'www.vrelhaven.example',
  station: 'station.vrelhaven.example',
  /** Below it lie the hosts of web apps by region. */
  regional: '.web.vrelhaven.example',
  /** Hands out the files of the hosted service. */
  storedFiles: 'firebasestorage.googleapis.com',
};

/** Below the platform's own domain every cloud host has a second name. */
export const MAIN_DOMAIN = 'vrelhaven.example';

/** Where apps of the app builder run. */
export const APP_BUILDER_DOMAIN = 'apps.vrelhaven.example';

/** How the package id of every app begins. */
export const PACKAGE_PREFIX = 'com.vrelhaven.';

/** The platform's own app, in which a business looks at its app before it is published. */
export const PREVIEWER = 'com.vrelhaven.preview';

/** How its login dialog looks: a picture below the app's files, colour settings, and the web address of its maker. */
export const PREVIEWER_LOOK = {
  picture: 'media/image/previewer.svg',
  colours: { 'social-head-icons-a': '#A3C837', 'social-head-icons': '#A3C837', mobile_done_color: '#fff' },
  maker: 'www.vrelhaven.example',
};

/** Second label of the hosts on which beta builds run. */
export const BETA_CLUSTER = 'beta1';

/** What the connectivity test asks for: a site outside the platform, and a stored picture of one pixel. */
export const CONNECTIVITY = {
  outside: 'https://www.example.com/',
  pixel: 'public%2Fpixel.png?alt=media',
};

/** App hosts whose guests may leave even a sign-in that they were sent to. */
export const MAY_LEAVE_SIGN_IN: string[] = [];

/** The first station of a business counts as its reception when it has this name. */
export const RECEPTION_STATION = 'Reception';

/** Stands in texts until the app names an address of its own. */
export const SUPPORT_EMAIL = 'support@vrelhaven.example';

/** The key comes from whoever runs the platform. */
export const WEATHER: Service = { address: 'https://api.openweathermap.org/', key: '' };

/** So do these keys, and the ids of the search engines. */
export const SERVICES: Services = {
  maps: { address: 'https://maps.googleapis.com/', key: '' },
  geocoding: { address: 'https://maps.googleapis.com/', key: '' },
  geolocation: { address: 'https://www.googleapis.com/', key: '' },
  search: { address: 'https://www.googleapis.com/', key: '', engine: '', storeEngine: '' },
  videos: { address: 'https://www.googleapis.com/', key: '' },
};

/** Temporary users get an address there, which nobody reads. */
export const TEMPORARY_MAIL_DOMAIN = 'guests.vrelhaven.example';

/** The testers of the app stores: their first sign-in makes their account, and each one gives it this profile. */
export const REVIEW_ACCOUNTS: { email: string; password: string; profile: Record<string, string> }[] = [];

/** Page that shows office documents, whose address it gets as `url`. */
export const DOCUMENT_VIEWER = 'https://documents.vrelhaven.example/viewer';

/** Page that tells staff about an IP address, which it gets as `ip`. Whoever runs the platform may name one. */
export const IP_LOOKUP = { page: '' };

/** Where the players of the video services are, each with the start of its address. */
export const PLAYERS = {
  youtube: 'https://www.youtube.com/embed/',
  vimeo: 'https://player.vimeo.com/video/',
  facebook: 'https://www.facebook.com/plugins/video.php',
};

/** The page plug-in of the network; `channel` is the receiver script that it wants to be told. */
export const FACEBOOK = {
  host: 'https://www.facebook.com',
  channel: 'https://staticxx.facebook.com/x/connect/xd_arbiter/',
};

/** The timeline script runs only with a digest, which whoever runs the platform has checked. */
export const TWITTER = {
  host: 'https://twitter.com',
  script: 'https://platform.twitter.com/widgets.js',
  integrity: '',
};

/** Push service: the default app, for apps without one of their own, and the sender's project. */
export const PUSH = { app: '00000000-0000-0000-0000-000000000000', project: '000000000000' };
