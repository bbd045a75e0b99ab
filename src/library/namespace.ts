import * as content from './content';
import * as core from './core';
import * as customer from './customer';
import * as device from './device';
import * as identity from './identity';
import * as lifecycle from './lifecycle';
import * as ordering from './ordering';
import * as server from './server';
import * as station from './station';
import * as texts from './texts';
import * as ui from './ui';

/**
 * The root object `vrel`: every subsystem adds its members, and the groups that several of them fill are put together
 * here. It takes the place of the boot object whole.
 */
export const vrel = {
  ...core.root,
  ...core.modules,
  ...content.modules,
  ...customer.modules,
  ...device.modules,
  ...identity.modules,
  ...lifecycle.modules,
  ...ordering.modules,
  ...server.modules,
  ...texts.modules,
  ...ui.modules,

  helpers: { ...core.helpers, ...ui.helpers, ...content.helpers },
  platforms: { ...customer.platforms, ...station.platforms },
  plugins: { ...server.plugins, ...device.plugins, ...ui.plugins },
  errorHandler: { ...server.errorHandler },
  /** The scripts of the business add theirs. */
  modules: {},
};
