import { own } from '../../../pure/own';
import { isGroup } from '../../../pure/rows/offer';
import { runAll } from '../../../pure/run-all';
import { sameId } from '../../../pure/same-id';
import { getUrlParameter } from '../../../pure/url-parameter';
import type { CategoryRow, Id, OfferRow } from '../../../types/content';
import { renewMarks } from '../../content/bottom-bar/active-entry';
import { articles } from '../../content/cache/articles';
import { categoryPage } from '../../content/cache/categories';
import { pageStyle } from '../../content/page-style';
import { del } from '../../content/view/observe';
import { active } from '../../core/active';
import { swiper } from '../../ui/pages';
import { dueSlides } from '../slides/due-slides';
import { showBars } from '../slides/hidden-bars';
import { playSlides } from '../slides/play-slides';
import { temp_data } from '../state';
import { renewIndex } from './content-index';
import { show_content } from './content-page';
import { show_offers } from './offer-list';
import { afterPaint, finalize, isBehindRing, prepare } from './prepare';
import { mayOpenCategory } from './protected';

/** Starts the content of a view: its intro slides, the one offer that counts, or the list of offers. */
export function show(given?: Record<string, any> | null | false): void {
  const view = given || loc;
  setTimeout(contentIsShown, 500);
  const slides = dueSlides(view);
  const linked = getUrlParameter('h-a-c-o');
  if (linked && kesto_get_localCache('offers', linked)) {
    showOnly(linked);
    return;
  }
  const isAtTop = sameId(active.offer_parent, 0);
  if (slides.length && isAtTop && window.innerWidth <= 1024) {
    playSlides(slides);
    return;
  }
  showBars();
  vrel.try(() => pageStyle.setMetaThemeColor(global_settings.colors_background));
  const [isOnly, offer] = articles.hasOnlyOneOffer(view);
  if (isOnly && isAtTop) {
    show_content(offer, 0);
    finalize();
  } else show_offers(0);
}

/** Plug-ins wait for the first content that a customer sees. */
function contentIsShown(): void {
  globalThis.$ContentIsShown = true;
  const hooks = window.$KESTO_REGISTER_ON_FIRST_CONTENT_SHOWN ?? {};
  window.$KESTO_REGISTER_ON_FIRST_CONTENT_SHOWN = {};
  runAll(Object.values(hooks));
  renewMarks(); // the bar's plug-in marks its first entry, whatever page a link has opened
}

/** The code on a table leads to one offer, or into one of its categories. Nothing else is there for this guest. */
function showOnly(offer: Id): void {
  temp_data.content.slidesFinished = 'skipSlides';
  swiper.delete_all();
  afterPaint(() => {
    (window as Record<string, any>)['h-a-c-o'] = true;
    openLinked(offer);
    const kept = withLinked(offer);
    keepRows(localCache.offers, (_row, id) => kept.has(id));
    for (const table of [localCache.articles, localCache.cats])
      keepRows(table, ({ id_menu_cart }) => kept.has(String(id_menu_cart)));
    renewIndex();
  });
  if (!isBehindRing()) prepare(); // the bars are drawn in the meantime
}

/** Opens what a tap would open. A category that is closed to the guest, or still is, is asked for from its offer. */
function openLinked(offer: Id): void {
  if (isGroup(own(localCache.offers, offer) ?? {})) {
    show_offers(offer);
    return;
  }
  const asked = getUrlParameter('h-a-c-c');
  const isInOffer = sameId(own(localCache.cats, String(asked))?.id_menu_cart, offer);
  const page = isInOffer ? categoryPage(asked) : { offer, category: 0 };
  if (!mayOpenCategory(page.category)) show_content(offer, 0);
  show_content(page.offer, page.category);
}

/** An offer with those that lie in it, as a group has them, and those into which its categories lead. */
function withLinked(offer: Id): Set<string> {
  const found = new Set([String(offer)]);
  for (const from of found) {
    for (const [id, { parent_id }] of Object.entries<OfferRow>(localCache.offers ?? {}))
      if (sameId(parent_id, from)) found.add(id);
    for (const [id, { id_menu_cart }] of Object.entries<CategoryRow>(localCache.cats ?? {}))
      if (sameId(id_menu_cart, from)) found.add(String(categoryPage(id).offer));
  }
  return found;
}

function keepRows(table: Record<string, any> = {}, isMeant: (row: any, id: string) => boolean): void {
  for (const [id, row] of Object.entries(table)) if (!isMeant(row, id)) del(table, id);
}
