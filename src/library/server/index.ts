import { pluginLoader } from './plugin-loader';

export const modules = {};

export const plugins = { ...pluginLoader };
