import { displayOrder, setStatus } from './for-plugins';
import { prepareStation } from './frame';
import { accessStation } from './frame/access-link';
import { contentPlayer } from './frame/content-player';
import { frameHelpers } from './frame/helpers';
import { messages } from './frame/messages';
import { allModules } from './frame/open-module';
import { settingsDialogs } from './frame/settings-dialogs';
import { openSettingsMenu } from './frame/settings-menu';
import { customize } from './frame/side-menu';
import { exampleData, storedSettings } from './frame/stored-settings';
import { dashboard } from './frame/top-bar';
import { orderActions, orderHelpers, rerender } from './orders';
import { entry, template, workflows } from './workflows';

/** `vrel.station`: what modules do with orders. */
export const station = {
  actions: { ...orderActions, displayOrder, setStatus },

  helpers: {
    accessStation,
    ...orderHelpers,
  },

  rerender,

  realtime: messages,
};

/** What joins the tables of `vrel.platforms.station`. Each member has its page name in `deferred/tools.ts`. */
export const stationPlatform = {
  init: prepareStation,
  settings: storedSettings,
  exampleData,
  openSettingsMenu,
  workflows,

  modules: {
    all: { ...allModules, templates: { default: template } },
    dashboard,
    settings: settingsDialogs,
    customize,
    contentPlayer,
  },

  helpers: {
    ...frameHelpers,
    modules: { entry },
  },
};
