import { categories } from '../../../library/content/cache/categories';
import { isUnset } from '../../../pure/nothing';
import { listOf } from '../../../pure/rows/row';
import type { Id } from '../../../types/content';
import type { OrderRow } from '../../../types/orders';
import { isEmbedded } from './embedded';

/** Station ids as a comma list or as a list. The empty text says "none"; without a value the next level is asked. */
type Stations = string | number | Id[] | null | undefined;

/** Which station prepares what. The content cache alone answers. */
export const assignment = {
  /** A level that names only stations that are gone leaves the decision to the next one. */
  isArticleAssignedToMe(articleId: Id): boolean {
    if (isEmbedded()) return true;
    const decides = (stations: Stations) => stations === '' || listOf(stations).some(isKnown);
    return holdsMe(stationsOf(articleId, decides));
  },

  /** As it is stored, whether these stations exist or not. */
  getAssignedStations(articleId: Id): Stations | false {
    const stations = stationsOf(articleId, (stations) => stations === '' || !isUnset(stations));
    return isUnset(stations) ? false : stations;
  },

  getAssignedOffers(): string[] {
    return Object.keys(localCache.offers ?? {}).filter((id) => holdsMe(row('offers', id).id_station));
  },

  /**
   * An article may be gone since it was ordered, and a check-in request belongs to no menu. Somebody must still answer:
   * the stations of the offer that it was ordered from, else any.
   */
  isOrderAssignedToMe({ order_value, id_menu_cart }: Partial<OrderRow>): boolean {
    if (isEmbedded() || row('articles', order_value).id_menu_cart)
      return assignment.isArticleAssignedToMe(order_value as Id);
    const stations = row('offers', id_menu_cart).id_station;
    return !listOf(stations).length || holdsMe(stations);
  },
};

/** The article is asked first, then its categories from the outermost down; the offer has the last word. */
function stationsOf(articleId: Id, decides: (stations: Stations) => boolean): Stations {
  const article = row('articles', articleId);
  const { id_category } = article;
  const chain = Number(id_category) ? categories.category.getAllParentCategoriesOfCategory(id_category, true) : [];
  const levels = [article, ...chain.reverse().map((id) => row('cats', id))];
  return (levels.find(({ id_station }) => decides(id_station)) ?? row('offers', article.id_menu_cart)).id_station;
}

const row = (table: string, id: unknown): Record<string, any> =>
  (!isUnset(id) && kesto_get_localCache(table, id)) || {};

const isKnown = (id: string): boolean => !!kesto_get_localCache('stations', id);

const holdsMe = (stations: Stations): boolean => listOf(stations).includes(String(app.id_station));
