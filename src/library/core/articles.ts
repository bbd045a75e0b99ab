import { deepMerge } from '../../pure/deep-merge';
import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';
import { hasOwn } from '../../pure/own';

type Id = string | number;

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
      return deepMerge({}, parseJson(kesto_get_localCache('offers', id).publicOpts));
    },
  },

  /** Whether the app view holds a single offer, and which: there is then no list of offers to go back to. */
  hasOnlyOneOffer(): [true, string] | [false] {
    const ids = String(loc.id_menu_carts ?? '')
      .split(',')
      .filter(Boolean);
    const shown = ids.filter((id) => isShown(kesto_get_localCache('offers', id)));
    const groups = ids.filter((id) => isTopGroup(kesto_get_localCache('offers', id)));
    return shown.length === 1 && !groups.length ? [true, shown[0]] : [false];
  },
};

/** A column may be overridden by its twin with the prefix "set_". */
function column(articleId: Id, name: string): any {
  const row = kesto_get_localCache('articles', articleId);
  return isUnset(row[`set_${name}`]) ? row[name] : row[`set_${name}`];
}

const isZero = (value: unknown): boolean => value !== undefined && value !== null && Number(value) === 0;

const isShown = (offer: any): boolean =>
  ['reservation', 'default'].includes(offer.cart_type) &&
  [offer.parent_id, offer.disabled, offer.deleted].every(isZero);

const isTopGroup = (offer: any): boolean => offer.cart_type === 'group' && isZero(offer.parent_id);
