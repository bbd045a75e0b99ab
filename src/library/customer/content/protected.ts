import { parseJson } from '../../../pure/json';
import { levelOf } from '../../../pure/rows/audience';
import type { Id } from '../../../types/content';
import { cache } from '../../content/cache/cache';
import { categories } from '../../content/cache/categories';
import { play } from '../../content/play';

/** Whether the customer may see what lies in a category. One test for every road there; those above it count too. */
export function mayOpenCategory(id: Id): boolean {
  return categories.category.getAllParentCategoriesOfCategory(id, true).every((category) => {
    const rules = cache.get('cats', 'category_opts', category);
    const level = levelOf(parseJson(rules));
    if (level === 'members-at-the-tap') return play.methods._all.isLoggedIn();
    return level !== 'members' || !play.methods._all.requiresAuth(rules);
  });
}

/** Opens the customer's account in place of a category that is closed to them. */
export function letIn(id: Id): boolean {
  const isOpen = mayOpenCategory(id);
  if (!isOpen) vrel.play.methods.bars.profile?.click_profile?.();
  return isOpen;
}
