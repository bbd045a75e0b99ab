import { appRecord } from './app-record';
import { appflow } from './appflow';
import { classes } from './classes';
import { cookie } from './cookie';
import { cropper } from './cropper';
import { forage } from './forage';
import { fileImport } from './import';
import { react } from './react';
import { storage } from './storage';
import { css } from './style-tags';
import { values } from './values';

export { root } from './root';

export const modules = {
  storage,
  cookie,
  forage,
  appflow,
  react,
  cache: { app: appRecord },
  classes,
  css,
  cropper,
  ...fileImport,
};

export const helpers = { ...values };
