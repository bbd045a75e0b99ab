import { cache } from './cache';
import { errorHandler } from './error-reports';
import { fetch } from './fetch';
import { localCacheStore } from './local-cache';
import { pluginLoader } from './plugin-loader';
import { query } from './query';
import { request } from './request';
import { scriptLoader } from './require';
import { statistic } from './statistic';

export { hooks } from './hooks';
export { errorHandler };

export const modules = { cache, localCache: localCacheStore, query, request, fetch, ...scriptLoader, statistic };

export const plugins = { ...pluginLoader };
