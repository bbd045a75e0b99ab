import { deepMerge } from '../../pure/deep-merge';
import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';
import { hasOwn } from '../../pure/own';
import type { Id } from '../../types/content';

/** What the content cache knows of single articles and offers. Nothing fails for one that is not cached. */
export const articles = {
  /** Host of the app whose content is shown: inside a group app that is another one than the app's own. */
  getActiveFqdn(): string {
    return globalThis.pApi_fqdn || fqdn;
  },

  article: {
    getName(localeId: Id, articleId?: Id | null): string {
      const name = isUnset(articleId) ? localeId : vrel.cache.get('articles', 'menu_name', articleId);
      if (!/^\d+$/.test(String(name))) return label(name);
      return hasOwn(locales, name) ? locale(name) : label('article_does_not_exist');
    },
    getType(id: Id): string | undefined {
      return column(id, 'article_type');
    },
    getOpts(id: Id): Record<string, any> {
      return parseJson(column(id, 'article_opts'));
    },
    getOtherOpts(id: Id): Record<string, any> {
      return parseJson(column(id, 'otherOpts'));
    },
  },

  offer: {
    getPublicOpts(id: Id): Record<string, any> {
      return deepMerge({}, parseJson(row('offers', id).publicOpts));
    },
  },

  /** Whether the app view holds a single offer, and which: there is then no list of offers to go back to. */
  hasOnlyOneOffer(view: Record<string, any> = loc): [true, string] | [false] {
    const ids = String(view.id_menu_carts ?? '')
      .split(',')
      .filter(Boolean);
    const shown = ids.filter((id) => isShown(row('offers', id)));
    const groups = ids.filter((id) => isTopGroup(row('offers', id)));
    return shown.length === 1 && !groups.length ? [true, shown[0]] : [false];
  },
};

const row = (table: string, id: Id): Record<string, any> => kesto_get_localCache(table, id) || {};

/** A column may be overridden by its twin with the prefix "set_". */
function column(articleId: Id, name: string): any {
  const article = row('articles', articleId);
  return isUnset(article[`set_${name}`]) ? article[name] : article[`set_${name}`];
}

const isZero = (value: unknown): boolean => value !== undefined && value !== null && Number(value) === 0;

const isShown = (offer: any): boolean =>
  ['reservation', 'default'].includes(offer.cart_type) &&
  [offer.parent_id, offer.disabled, offer.deleted].every(isZero);

const isTopGroup = (offer: any): boolean => offer.cart_type === 'group' && isZero(offer.parent_id);
