import { parseJson } from '../../../pure/json';
import type { Id } from '../../../types/content';

/** Hidden from those who may not see it. */
const MEMBERS = 1;
/** Shown to everybody, and asks for an account when it is tapped. */
const ACCOUNTS = 2;

/** Whether the customer may see what lies in a category. One test for every road there; those above it count too. */
export function mayOpenCategory(id: Id): boolean {
  return vrel.helpers.category.getAllParentCategoriesOfCategory(id, true).every((category) => {
    const rules = vrel.cache.get('cats', 'category_opts', category);
    const level = Number(parseJson(rules).requires_auth);
    if (level === ACCOUNTS) return vrel.play.methods._all.isLoggedIn();
    return level !== MEMBERS || !vrel.play.methods._all.requiresAuth(rules);
  });
}

/** Opens the customer's account in place of a category that is closed to them. */
export function letIn(id: Id): boolean {
  const isOpen = mayOpenCategory(id);
  if (!isOpen) vrel.play.methods.bars.profile?.click_profile?.();
  return isOpen;
}
