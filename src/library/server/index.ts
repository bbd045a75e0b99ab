import { errorHandler } from './error-reports';
import { fetch } from './fetch';
import { pluginLoader } from './plugin-loader';
import { query } from './query';
import { request } from './request';
import { scriptLoader } from './require';
import { statistic } from './statistic';

export const modules = { query, request, fetch, ...scriptLoader, statistic };

export const plugins = { ...pluginLoader };

export { errorHandler };
