import { deepMerge } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import { isUnset, type Unset } from '../../../pure/nothing';
import { hasOwn } from '../../../pure/own';
import { settingOf } from '../../../pure/rows/article';
import { isAtTop, isGroup, isMenu } from '../../../pure/rows/offer';
import { isShown, listOf } from '../../../pure/rows/row';
import type { ArticleRow, Id, OfferRow } from '../../../types/content';
import { cache } from './cache';

/** What the content cache knows of single articles and offers. Nothing fails for one that is not cached. */
export const articles = {
  /** Host of the app whose content is shown: inside a group app that is another one than the app's own. */
  getActiveFqdn(): string {
    return globalThis.pApi_fqdn || fqdn;
  },

  article: {
    getName(localeId: Id, articleId?: Id | null): string {
      const name = isUnset(articleId) ? localeId : cache.get('articles', 'menu_name', articleId);
      if (!/^\d+$/.test(String(name))) return label(name);
      return hasOwn(locales, name) ? locale(name) : label('article_does_not_exist');
    },
    getType(id: Id): string | undefined {
      return settingOf(article(id), 'article_type');
    },
    /** For plug-ins. */
    getOpts(id: Id): Record<string, any> {
      return parseJson(settingOf(article(id), 'article_opts'));
    },
    /** For plug-ins. */
    getOtherOpts(id: Id): Record<string, any> {
      return parseJson(settingOf(article(id), 'otherOpts'));
    },
  },

  offer: {
    getPublicOpts(id: Id): Record<string, any> {
      return deepMerge({}, parseJson(offer(id).publicOpts));
    },
  },

  /** Whether the app view holds a single offer, and which: there is then no list of offers to go back to. */
  hasOnlyOneOffer(view?: Record<string, any> | Unset): [true, string] | [false] {
    const atTop = listOf((view || loc).id_menu_carts).filter((id) => isAtTop(offer(id)));
    const menus = atTop.filter((id) => isMenu(offer(id)) && isShown(offer(id)));
    return menus.length === 1 && !atTop.some((id) => isGroup(offer(id))) ? [true, menus[0]] : [false];
  },
};

const article = (id: Id): Partial<ArticleRow> => kesto_get_localCache('articles', id) || {};
export const offer = (id: Id): Partial<OfferRow> => kesto_get_localCache('offers', id) || {};
