/** Where the servers of a running app are. Whoever serves the page may set this record before the first script. */
export interface Addresses {
  scheme: 'https:' | 'http:';
  /** Host of the main servers, with its port where it has one. */
  registerDomain: string;
  /** Host of the administration's pages; where none is named, the main servers answer. */
  stationHost?: string;
  /** Base of the web app's files. */
  delivery: string;
  hostedService: HostedService;
  weather?: Service;
  services?: Partial<Services>;
  /** Page that shows documents, whose address it gets as `url`. */
  documentViewer?: string;
  experimental?: ExperimentalMode;
}

/** What guards the hidden mode of developers. Neither member is a secret. */
export interface ExperimentalMode {
  /** Without it the mode is off. */
  accessCode?: AccessCode;
  /**
   * The developer site's key for ECDSA (P-256, SHA-256), as SPKI in Base64. Without it no remote code runs. The site
   * signs the listener's path, a line break and the code, and sends r and s in Base64 as `signature`.
   */
  publicKey?: string;
}

/** 32 bytes of PBKDF2 with SHA-256, in Base64. The code is short: take 600,000 iterations or more. */
export interface AccessCode {
  salt: string;
  iterations: number;
  digest: string;
}

/** What forms and plug-ins ask of others. The paths of a service lie below its address. */
export interface Services {
  maps: Service;
  geocoding: Service;
  geolocation: Service;
  /** With the ids of two search engines: one for the web, one for the app store. */
  search: Service & { engine: string; storeEngine: string };
  /** Its key serves the apps that have none of their own. */
  videos: Service;
}

export interface Service {
  address: string;
  key: string;
}

/** The realtime database with its accounts and its file storage. */
export interface HostedService {
  apiKey: string;
  authDomain: string;
  databaseURL: string;
  projectId: string;
  storageBucket: string;
  /** Host and port of a service played on this machine; missing in the field. */
  local?: { host: string; port: number };
}
