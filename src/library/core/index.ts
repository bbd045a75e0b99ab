import { appRecord } from './app-record';
import { appflow } from './appflow';
import { articles } from './articles';
import { categories } from './categories';
import { cookie } from './cookie';
import { elements } from './elements';
import { forage } from './forage';
import { getText } from './get-text';
import { react } from './react';
import { scale } from './scale';
import { storage } from './storage';
import { htmlGenerator } from './translator';
import { values } from './values';
import { video } from './video';

export { root } from './root';

export const modules = { storage, cookie, forage, appflow, react, cache: { app: appRecord } };

export const helpers = { ...values, ...articles, ...categories, ...elements, getText, scale, video, htmlGenerator };
