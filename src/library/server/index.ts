import { ask } from './ask';
import { cache } from './cache';
import { errorHandler } from './error-reports';
import { localCacheStore } from './local-cache';
import { pluginLoader } from './plugin-loader';
import { fetch, query, request } from './query';
import { scriptLoader } from './require';
import { statistic } from './statistic';

export { hooks } from './hooks';
export { errorHandler };

export const modules = { cache, localCache: localCacheStore, ask, query, request, fetch, ...scriptLoader, statistic };

export const plugins = { ...pluginLoader };
