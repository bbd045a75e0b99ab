import { active } from './active';
import { appflow } from './appflow';
import { classes } from './classes';
import { cookie } from './cookie';
import { cropper } from './cropper';
import { elements } from './elements';
import { forage } from './forage';
import { getText } from './get-text';
import { fileImport } from './import';
import { react } from './react';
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
  active,
  react,
  classes,
  css,
  cropper,
  ...fileImport,
};

export const helpers = { ...values, ...elements, getText, video };
