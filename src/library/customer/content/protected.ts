import { parseJson } from '../../../pure/json';
import { levelOf } from '../../../pure/rows/audience';
import type { Id } from '../../../types/content';
import { cache } from '../../content/cache/cache';
import { categories } from '../../content/cache/categories';
import { play } from '../../content/play';
import { auth } from '../../identity/auth';
import { swiper } from '../../ui/pages';

/** Whether the customer may see what lies in a category. One test for every road there; those above it count too. */
export function mayOpenCategory(id: Id): boolean {
  return categories.category.getAllParentCategoriesOfCategory(id, true).every((category) => {
    const rules = cache.get('cats', 'category_opts', category);
    const level = levelOf(parseJson(rules));
    if (level === 'members-at-the-tap') return play.methods._all.isLoggedIn();
    return level !== 'members' || !play.methods._all.requiresAuth(rules);
  });
}

/** The dialog of the account has left the screen by then, and the category opens in sight. */
const AFTER_SIGN_IN = 1000;

/** Only the last of the taps that came too early counts. */
let tryAgain: (() => void) | undefined;

/**
 * Opens the way into the customer's account in place of a category that is closed to them. As soon as it is known who they
 * are, `again` runs: after a sign-in there, and right after the start, when nobody knows yet.
 */
export function letIn(id: Id, again: () => void): boolean {
  tryAgain = undefined;
  if (mayOpenCategory(id)) return true;
  tryAgain = again;
  const known = (): void => tryAgain?.();
  if (!auth.login_check_done) auth.isLoggedIn(known, known);
  // Only the profile tells the groups of customers that they belong to.
  else if (auth.isRealUser() && !auth.isProfileLoaded) {
    const uid = auth.user?.uid;
    vrel.play.methods.bars.profile.whenProfileIsThere(() => auth.user?.uid === uid && known());
  } else {
    const signedIn = (): void => void setTimeout(known, AFTER_SIGN_IN);
    vrel.play.methods.bars.profile.click_profile('', false, '', '', '', true, ['closedCategory', signedIn]);
  }
  return false;
}

/** What was open to a customer must not stay on the screen for the next one. */
export function leaveClosedCategories(): void {
  const open = $('.swiper-slide[data-category]').get();
  if (open.some(({ dataset }) => !mayOpenCategory(dataset.category ?? 0))) swiper.home();
}
