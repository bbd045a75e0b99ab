import { own } from '../../../pure/own';
import { isSlide } from '../../../pure/rows/offer';
import { isShown, sortOf } from '../../../pure/rows/row';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { categoryPage } from '../../content/cache/categories';
import { play } from '../../content/play';
import { active } from '../../core/active';
import { appflow } from '../../core/appflow';
import { keepDrawn } from '../../core/react';
import { swiper } from '../../ui/pages';
import { endSlides } from '../slides/next-slide';
import { renewIndex } from './content-index';
import { showDescriptionOnce } from './description';
import { getArticle } from './elements/article';
import { getCategory } from './elements/category';
import {
  arrange,
  fillWindow,
  keepElements,
  leaveLaterPages,
  newPage,
  onRecreate,
  placeOf,
  reusePage,
  sortLast,
  tellIfEmpty,
} from './page';
import { afterPaint, drawAround, finalize, isBehindRing, prepare } from './prepare';
import { letIn } from './protected';

export interface ContentArgs {
  /** Is drawn into in place of a new page. */
  container?: JQuery;
  noMinHeight?: boolean;
  noDescription?: boolean;
  play_header?: boolean;
}

/** Shows an offer, or one of its categories: the categories and articles that lie directly in it. */
export function show_content(offerId: Id, categoryId?: Id | null, given?: ContentArgs | null): void {
  const args = given ?? {};
  const category = categoryId || 0;
  const offer = own(localCache.offers, offerId);
  if (!offer) throw new Error(`There is no offer ${offerId}.`);
  if (!letIn(category, () => show_content(offerId, categoryId, given))) return;
  // Whoever leaves the intro slides for an offer finds the start page behind it.
  if (!isSlide(offer)) endSlides();
  Object.assign(active, { offer: offerId, category });
  leaveLaterPages();
  const place = { parent: active.offer_parent, offer: offerId, category };
  const page = args.container ? reusePage(args.container, place) : newPage(place);
  if (args.noMinHeight !== true) fillWindow(page);
  prepare(args);
  onRecreate(page, () => show_content(offerId, category, { container: page }));
  drawAround(() => play.heading(sameId(category, 0) ? 'offers' : 'cats', offerId, category, page));
  // The rest of a long menu would hold the page back.
  if (!isBehindRing()) update(page, WINDOWFUL);
  afterPaint(() => {
    keepDrawn(page, update);
    appflow.ready('subContent');
  });

  if (!swiper.noSwiperAnimation && args.noDescription !== true && sameId(category, 0))
    showDescriptionOnce(offerId, offer);
  finalize();
}

/** So many elements fill a phone's window. */
const WINDOWFUL = 8;

/** Brings the page in line with the content, or only its beginning. */
function update(page: JQuery, most = Number.POSITIVE_INFINITY): void {
  const { offer, category } = placeOf(page);
  const index = renewIndex();
  const row = sameId(category, 0) ? own(localCache.offers, offer) : own(localCache.cats, category);
  const entriesOf = (kind: string, ids: string[] = []): string[] => ids.map((id) => `${kind}:${id}`);
  const open = index.categories[offer]?.[category]?.filter((id) => leadsOn(id, offer));
  const all = [...entriesOf('c', open), ...entriesOf('a', index.articles[offer]?.[category])];
  const last = sortOf(row).map(([kind, id]) => `${kind === 'c' ? 'c' : 'a'}:${id}`);
  const entries = [...sortLast(all, last)].slice(0, most);
  const idsOf = (kind: string): string[] => entries.filter((entry) => entry[0] === kind).map((entry) => entry.slice(2));
  const categories = keepElements(page, 'categories', idsOf('c'), (id) => getCategory(id, page));
  const articles = keepElements(page, 'articles', idsOf('a'), (id) => getArticle(id, page));
  const elementOf = (entry: string) => (entry[0] === 'c' ? categories : articles).get(entry.slice(2));
  arrange(page, [new Map(entries.map((entry) => [entry, elementOf(entry)]))]);
  tellIfEmpty(page);
}

/** Some categories lead into another offer, which its owner may have switched off. */
function leadsOn(category: Id, offer: Id): boolean {
  const target = categoryPage(category).offer;
  return sameId(target, offer) || isShown(own(localCache.offers, target) ?? { deleted: 1 });
}
