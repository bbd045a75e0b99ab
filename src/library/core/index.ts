import { appflow } from './appflow';
import { articles } from './articles';
import { categories } from './categories';
import { classes } from './classes';
import { cookie } from './cookie';
import { cropper } from './cropper';
import { deferredScripts } from './deferred-scripts';
import { elements } from './elements';
import { forage } from './forage';
import { getText } from './get-text';
import { fileImport } from './import';
import { react } from './react';
import { scale } from './scale';
import { storage } from './storage';
import { css } from './style-tags';
import { values } from './values';
import { video } from './video';

export { root } from './root';

export const modules = {
  storage,
  cookie,
  forage,
  appflow,
  deferredScripts,
  react,
  classes,
  css,
  cropper,
  ...fileImport,
};

export const helpers = { ...values, ...articles, ...categories, ...elements, getText, scale, video };
