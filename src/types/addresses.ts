/** Where the servers of a running app are. Whoever serves the page may set this record before the first script. */
export interface Addresses {
  scheme: 'https:' | 'http:';
  /** Host of the main servers, with its port where it has one. */
  registerDomain: string;
  stationHost: string;
  /** Base of the web app's files. */
  delivery: string;
  hostedService: HostedService;
  weather?: WeatherService;
}

/** Tells the current weather of a place. */
export interface WeatherService {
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
