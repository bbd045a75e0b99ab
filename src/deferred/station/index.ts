import { accessStation } from './frame/access-link';
import { frameHelpers } from './frame/helpers';
import { messages } from './frame/messages';
import { exampleData, storedSettings } from './frame/stored-settings';

/** `vrel.station`: what modules do with orders. */
export const station = {
  actions: {},

  helpers: {
    accessStation,
  },

  realtime: messages,
};

/** What joins the tables of `vrel.platforms.station`. Each member has its page name in `deferred/index.ts`. */
export const stationPlatform = {
  settings: storedSettings,
  exampleData,

  helpers: {
    ...frameHelpers,
  },
};
