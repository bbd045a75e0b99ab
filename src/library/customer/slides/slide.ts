import { isDark, writeColour } from '../../../pure/colours';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { hasPicture, sortOf } from '../../../pure/rows/row';
import type { Id } from '../../../types/content';
import { articles } from '../../content/cache/articles';
import { cache } from '../../content/cache/cache';
import { pageStyle } from '../../content/page-style';
import { play } from '../../content/play';
import { keepDrawn } from '../../core/react';
import { parseColour } from '../../ui/read-colour';
import { textOn } from '../../ui/tokens';
import { renewIndex } from '../content/content-index';
import { getArticle } from '../content/elements/article';
import { arrange, fillWindow, keepElements, newPage, placeOf } from '../content/page';
import { finalize, prepare } from '../content/prepare';
import { nextSlide } from './next-slide';

/** Opens the page of an intro slide. It waits behind the one that is shown, save where a group app's list is. */
export function show_slide(offerId: Id): void {
  document.documentElement.scrollTop = 0;
  const page = newPage({ parent: 0, offer: offerId, category: 0 }, $('.main.hotels').length === 0);
  fillWindow(page);
  prepare({ play_header: false });
  keepDrawn(page, update);
  play.splash_button(offerId, page, { bind: { element: nextSlide } });
  Object.assign(play.methods.splash_buttons._all, { nextSlide });
  finalize();
}

function update(page: JQuery): void {
  const { offer } = placeOf(page);
  page.addClass('splashed');
  const ids = renewIndex().articles[offer]?.[0] ?? [];
  const elements = keepElements(page, 'articles', ids, (id) => getArticle(id, page));
  const { bgcolor, clickContainer } = articles.offer.getPublicOpts(offer);
  vrel.try(() => paint(page, bgcolor, cache.get('offers', 'cart_pic', offer)));
  arrange(
    page,
    [elements],
    sortOf(own(localCache.offers, offer)).map(([, id]) => elements.get(id)),
  );
  page.off('click.slide');
  if (isOn(clickContainer)) page.on('click.slide', advance);
}

/** The slide has the whole window, in the colour that its owner chose, with words that can be read on it. */
function paint(content: JQuery, chosen: unknown, pictureId: unknown): void {
  const page = content.parent();
  content.css({ marginTop: 0, minHeight: 'calc(100% / var(--scale))' });
  if (!isUnset(chosen)) {
    const colour = parseColour(chosen);
    const ground = colour ? writeColour(colour) : String(chosen);
    page.css({ backgroundColor: ground, color: colour ? writeColour(textOn(colour)) : '' });
    content.toggleClass('on-dark', !!colour && isDark(colour));
    content[0].style.setProperty('--slide', ground);
    vrel.try(() => pageStyle.setMetaThemeColor(ground));
  }
  const { getPicture } = play.methods._all;
  if (hasPicture(pictureId))
    page.css({ backgroundImage: getPicture(pictureId, true), backgroundSize: 'cover', backgroundPosition: 'center' });
}

/** The button does so by itself. */
function advance({ target }: JQuery.TriggeredEvent): void {
  if (!$(target).closest('.kesto-element-splash-buttons').length) nextSlide();
}
