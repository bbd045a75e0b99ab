import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { eachRegistered } from '../../../pure/registry';
import { settingOf } from '../../../pure/rows/article';
import { basketEntries } from '../../../pure/rows/basket';
import { isDeleted } from '../../../pure/rows/row';
import { runInTurn } from '../../../pure/run-all';
import { sameId } from '../../../pure/same-id';
import type { ArticleRow, Id } from '../../../types/content';
import type { Basket, BasketEntry } from '../../../types/orders';
import type { ArticleStep } from '../../../types/registries';
import { cache } from '../../content/cache/cache';
import { stayHere } from '../../core/trip';
import { openDialogs } from '../../ui/modal/stack';
import { popup } from '../../ui/popup';
import { sayAdded } from './added-notice';
import { showChange } from './store';

type Callback = (() => void) | Unset;

/** Those that have thrown for the entry under construction. They are passed over, or nothing could be ordered. */
const failedSteps = new Set<ArticleStep>();
/** The article whose step was started last, until it needs no further one. */
let asking: Id | undefined;

/** Entries are compared by their JSON text, so the order of the members matters. */
export function createObject(
  articleId: Id,
  comment?: string | Unset,
  value2?: number | string | Unset,
  value3?: string | Unset,
  resource?: string | Unset,
  type?: string | Unset,
  persons?: number | string,
): BasketEntry {
  const orEmpty = <Value>(value: Value | Unset): Value | '' => (isUnset(value) ? '' : value);
  return {
    _cd: time.timestamp.UTC(),
    id_menu: articleId,
    order_comment: orEmpty(comment),
    order_value2: orEmpty(value2),
    order_value3: orEmpty(value3),
    order_resource: orEmpty(resource),
    order_type: orEmpty(type),
    order_persons: persons,
    order_options: '',
  };
}

/** Builds `basket_object` through the steps of plug-ins. A step is done once it has stored something under its key. */
export function prepare(articleId: Id, callback?: Callback, isFirstTime?: unknown, userId?: string): void {
  const article = articleOf(articleId);
  if (isOn(isFirstTime)) {
    stayHere(); // or the dish would end up in the basket of the next app
    // Some callers name the article by a text, and equal entries must not differ by that.
    basket_object = { id_menu: article?.id_menu ?? articleId };
    failedSteps.clear();
  }
  if (!article) {
    console.warn('missing article ', articleId);
    popup.classic(label('sorry'), label('basket_error_deleted'), true); // the guest may have been choosing its size
    return;
  }

  const step = dueStep(article);
  asking = step && articleId;
  if (!step) {
    if (callback) callback();
    return;
  }
  let hasGoneOn = false;
  const next = (): void => {
    hasGoneOn = true;
    if (!sameId(asking, articleId) && sameId(asking, basket_object.id_menu)) {
      // The guest has gone on to another dish meanwhile, and this is no answer for that one.
      const steps = Object.entries(window.$KESTO_REGISTER_MOBILE_ARTICLE_STEP ?? {});
      for (const [key, other] of steps) if (other === step) delete basket_object[key];
      return;
    }
    vrel.basket.prepare(articleId, callback, false, userId);
  };
  try {
    step.fn(articleId, next, userId);
  } catch (error) {
    console.error('A plug-in fails.', error);
    failedSteps.add(step);
    if (!hasGoneOn) next();
  }
}

/** Adds `basket_object` as a new entry. It is stored when all plug-ins have had their say. */
export function set(customBasket?: Basket | Unset, onFinished?: Callback, keepsObject?: unknown): void {
  const added = basket_object;
  const articleId = added.id_menu;
  const article = articleOf(articleId);
  if (!article) return;

  const orderId = random.string(20);
  const target = customBasket || basket;
  target[article.id_menu_cart] ||= {};
  target[article.id_menu_cart][orderId] = { ...vrel.basket.createObject(articleId), ...added };
  vrel.basket.count();

  const entry = (): string => JSON.stringify(own(own(target, article.id_menu_cart), orderId));
  const before = entry();
  let isLate = false;
  runInTurn(
    eachRegistered('$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION', (hook) => hook),
    (hook, next) => hook(orderId, articleId, next),
    () => {
      // By now the guest may be choosing the next article.
      if (!isOn(keepsObject) && basket_object === added) basket_object = {};
      vrel.basket.save();
      // What the guest has answered a plug-in may have made it a line of its own, in the open basket too.
      if (isLate && !customBasket && entry() !== before) showChange();
      if (!customBasket && !openDialogs().length) sayAdded();
      if (onFinished) onFinished();
    },
  );
  isLate = true;
}

/** The last entry takes the offer's `meta` along. Only `offerId` finds an entry whose article has left the content. */
export function remove(orderId: string, articleId: Id, offerId?: Id | Unset): void {
  const offer = isUnset(offerId) ? cache.get('articles', 'id_menu_cart', articleId) : offerId;
  const held = own(basket, offer);
  if (!held) return;
  delete held[orderId];
  if (!basketEntries(held).length) delete basket[offer];
  vrel.basket.save();
  vrel.basket.count();
}

/** The article, unless it has left the content. */
export function articleOf(articleId: Id | Unset): ArticleRow | undefined {
  const article = articleId && kesto_get_localCache('articles', articleId);
  return article && !isDeleted(article) ? article : undefined;
}

/** The steps that the owner has sorted come first, else the choice of ingredients. */
function dueStep(article: ArticleRow): ArticleStep | undefined {
  const steps = window.$KESTO_REGISTER_MOBILE_ARTICLE_STEP ?? {};
  const type = settingOf(article, 'article_type');
  return [...String(global_settings.article_step_sort || 'order_ingredients').split(','), ...Object.keys(steps)]
    .filter((key) => !basket_object[key])
    .map((key) => own(steps, key))
    .find(
      (step) =>
        step && !failedSteps.has(step) && (!step.types || (Array.isArray(step.types) && step.types.includes(type))),
    );
}
