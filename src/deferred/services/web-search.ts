import { isUnset, type Unset } from '../../pure/nothing';
import { type Answered, askService, serviceOf, serviceUrl } from './service';

/** The number of the first hit that is wanted. */
type Start = number | string | Unset;

/** Searches the web, or with the engine "Play Store" the store. */
export const custom_search = {
  /** The request, for callers who send it by themselves. */
  api(query: string, start?: Start, engine?: string | Unset): { method: string; url: string; dataType: 'json' } {
    const search = serviceOf('search');
    const cx = engine === 'Play Store' ? search.storeEngine : search.engine;
    const url = serviceUrl('search', 'customsearch/v1', { cx, q: query, ...(!isUnset(start) && { start }) });
    return { method: 'GET', url, dataType: 'json' };
  },

  text(query: string, start?: Start, success?: Answered, fail?: Answered, engine?: string | Unset): void {
    askService(custom_search.api(query, start, engine), success, fail);
  },
};
