import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { hasOrderableType } from '../../../pure/rows/article';
import { categoryTarget } from '../../../pure/rows/category';
import { sameId } from '../../../pure/same-id';
import type { CategoryRow, Id } from '../../../types/content';

/** Roads through the tree of categories, and of any other cached table whose rows name their parent. */
export const categories = {
  parent: {
    /** The ids of all parents, nearest first, or the values of one of their columns. */
    getAllParent(id: Id, table: string, includeSelf?: unknown, column?: string): any[] {
      const chain = isOn(includeSelf) ? [id, ...parentsOf(id, table)] : parentsOf(id, table);
      return column ? chain.map((parent) => vrel.cache.get(table, column, parent)) : chain;
    },
  },

  category: {
    getAllParentCategoriesOfCategory(id: Id, includeSelf?: unknown): Id[] {
      return kesto_get_localCache('cats', id) ? categories.parent.getAllParent(id, 'cats', includeSelf) : [];
    },

    /** Adds the ids of all categories below one to the list, each followed by those below it. For plug-ins. */
    getAllCategoriesInCategory(id: Id, list: Id[]): Id[] {
      list.push(...categoriesBelow(id));
      return list;
    },

    getArticlesOfCategory(id: Id, list: Id[], orderableOnly?: unknown): Id[] {
      for (const [key, article] of Object.entries(localCache.articles ?? {}))
        if (sameId(article.id_category, id) && (!isOn(orderableOnly) || hasOrderableType(article))) list.push(key);
      return list;
    },

    /** The articles of all categories below one, without its own. For plug-ins. */
    getAllArticlesOfCategory(id: Id, list: Id[], orderableOnly?: unknown): Id[] {
      for (const below of categoriesBelow(id)) categories.category.getArticlesOfCategory(below, list, orderableOnly);
      return list;
    },
  },
};

/** What a tap on a category opens. One that only leads to another may lead into another offer. */
export function categoryPage(id: Id): { offer: Id; category: Id } {
  const row = own<CategoryRow>(localCache.cats, id);
  const category = categoryTarget(id, row);
  return { offer: (own<CategoryRow>(localCache.cats, category) ?? row)?.id_menu_cart ?? 0, category };
}

/** A parent that is not cached still counts, and ends the chain; so does one that would close a circle. */
function parentsOf(id: Id, table: string): Id[] {
  const chain: Id[] = [];
  let { parent_id } = kesto_get_localCache(table, id);
  while (parent_id && !sameId(parent_id, 0) && !chain.some((passed) => sameId(passed, parent_id))) {
    chain.push(parent_id);
    parent_id = kesto_get_localCache(table, parent_id).parent_id;
  }
  return chain;
}

function categoriesBelow(id: Id, above: Id[] = []): Id[] {
  const path = [...above, id];
  return Object.entries(localCache.cats ?? {})
    .filter(([key, { parent_id }]) => sameId(parent_id, id) && !path.some((passed) => sameId(passed, key)))
    .flatMap(([key]) => [key, ...categoriesBelow(key, path)]);
}
