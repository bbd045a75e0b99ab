import { ask } from './ask';
import { errorHandler } from './error-reports';
import { fetch, query, request } from './for-plugins';
import { pluginLoader } from './plugin-loader';
import { scriptLoader } from './require';
import { statistic } from './statistic';

export { errorHandler };

export const modules = { ask, query, request, fetch, ...scriptLoader, statistic };

export const plugins = { ...pluginLoader };
