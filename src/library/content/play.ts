import { drawPluginElement } from './plugin-elements';
import { registries } from './registries';
import { columns } from './renderer/columns';
import { pluginization } from './renderer/extensions';
import { screens } from './renderer/screens';
import { temp } from './renderer/state';
import { steps } from './renderer/steps';

/** Draws content: a row of the cache becomes an element that stays in step with it. */
export const play = {
  ...registries,
  kestoin: drawPluginElement,

  steps,
  pluginization,
  helpers: columns,
  temp,
  ...screens,
};
