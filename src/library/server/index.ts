import { cache } from './cache';
import { localCacheStore } from './local-cache';
import { pluginLoader } from './plugin-loader';

export { hooks } from './hooks';

export const modules = { cache, localCache: localCacheStore };

export const plugins = { ...pluginLoader };
