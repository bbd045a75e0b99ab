import { appRecord } from './app-record';
import { appflow } from './appflow';
import { cookie } from './cookie';
import { forage } from './forage';
import { react } from './react';
import { storage } from './storage';
import { values } from './values';

export { root } from './root';

export const modules = { storage, cookie, forage, appflow, react, cache: { app: appRecord } };

export const helpers = { ...values };
