import { own } from '../../../pure/own';
import { isSlide } from '../../../pure/rows/offer';
import { sortOf } from '../../../pure/rows/row';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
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
  tellIfEmpty,
} from './page';
import { afterPaint, drawAround, finalize, prepare } from './prepare';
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
  // The page and its heading are on the screen before a long menu is drawn.
  afterPaint(() => {
    keepDrawn(page, update);
    appflow.ready('subContent');
  });

  if (!swiper.noSwiperAnimation && args.noDescription !== true && sameId(category, 0))
    showDescriptionOnce(offerId, offer);
  finalize();
}

function update(page: JQuery): void {
  const { offer, category } = placeOf(page);
  const index = renewIndex();
  const categories = keepElements(page, 'categories', index.categories[offer]?.[category] ?? [], (id) =>
    getCategory(id, page),
  );
  const articles = keepElements(page, 'articles', index.articles[offer]?.[category] ?? [], (id) =>
    getArticle(id, page),
  );
  const row = sameId(category, 0) ? own(localCache.offers, offer) : own(localCache.cats, category);
  arrange(
    page,
    [categories, articles],
    sortOf(row).map(([kind, id]) => (kind === 'c' ? categories : articles).get(id)),
  );
  tellIfEmpty(page);
}
