import { cache } from '../../../library/content/cache/cache';
import { play } from '../../../library/content/play';
import { active } from '../../../library/core/active';
import { appflow } from '../../../library/core/appflow';
import { keepDrawn } from '../../../library/core/react';
import { renewIndex } from '../../../library/customer/content/content-index';
import { getArticle } from '../../../library/customer/content/elements/article';
import { getCategory } from '../../../library/customer/content/elements/category';
import { arrange, keepElements } from '../../../library/customer/content/page';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { hasPicture, sortOf } from '../../../pure/rows/row';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';

interface PlayerOptions {
  container: JQuery;
  /** The view whose design dresses the content. */
  locationID?: Id;
  heading_click?: () => void;
  no_article_click?: boolean;
  /** Shows an article. Whoever leaves it sets `vrel.active.article` back to 0, or it shows again and again. */
  article_click?: (container: JQuery, articleId: Id) => void;
  desc_click?: (articleId: Id) => void;
  picture_click?: (articleId: Id) => void;
  play_videos?: boolean;
  article_with_heading?: boolean;
}

/** Shows the guests' menus inside a module, which decides what a tap on an article does. */
export const contentPlayer = {
  init: show,
  /** For plug-ins to replace: an offer's own level was drawn. */
  onHome(): void {},
};

function show(offer: Id, categoryId?: Id | Unset, args?: PlayerOptions | Unset): void {
  if (!args || !args.container) {
    console.warn('To use the contentPlayer, pass a container into args!');
    return;
  }
  const category = categoryId || 0;
  const { container } = args;
  mark(container.empty(), offer, category);
  play.design('' as Id, document.body, args.locationID);
  Object.assign(active, { offer, category });
  document.documentElement.scrollTop = 0;
  container.closest('.zurich-block').scrollTop(0);

  const isHome = sameId(category, 0);
  if (!isHome && (!isArticleOpen() || isOn(args.article_with_heading)))
    play.heading('cats', offer, category, container, { bind: { element: () => args.heading_click?.() } });
  if (isArticleOpen()) {
    if (args.article_click) args.article_click(container, active.article);
    else console.warn('what to do when we click on article? Missing article_click :-)');
    return;
  }
  keepDrawn(container, () => update(offer, category, args));
  if (isOn(args.play_videos)) playVideos(container);
  appflow.ready('subContent');
  if (isHome) contentPlayer.onHome();
}

/** Designs, and the app's reload, find the container by these. */
function mark(container: JQuery, offer: Id, category: Id): void {
  const kind = own(localCache.offers, offer)?.cart_type;
  container.attr({
    'data-content-player': 1,
    'data-designer-group': `containers-${kind}`,
    'data-design': kind === 'default' ? 'design' : kind,
    'data-offer': offer,
    'data-category': category,
    'data-id': `0-${offer}-${category}`,
  });
}

const isArticleOpen = (): boolean => !!active.article && !sameId(active.article, 0);

function update(offer: Id, category: Id, args: PlayerOptions): void {
  // The list must not come back around the article that the owner shows in its place.
  if (isArticleOpen()) return;
  const { container } = args;
  const index = renewIndex();
  const articles = keepElements(container, 'articles', index.articles[offer]?.[category] ?? [], (id) =>
    getArticle(id, container, {
      article_click: () => openArticle(id, offer, category, args),
      desc_click: args.desc_click,
      picture_click: args.picture_click,
      no_details: true,
    }),
  );
  const categories = keepElements(container, 'categories', index.categories[offer]?.[category] ?? [], (id) =>
    getCategory(id, container, { category_click: () => show(offer, id, args) }),
  );

  const row = sameId(category, 0) ? own(localCache.offers, offer) : own(localCache.cats, category);
  if (!row) return;
  const elementOf = ([kind, id]: string[]) => (kind === 'c' ? categories : articles).get(id);
  const designed = designedOrder(offer, category).map(elementOf);
  const others = sortOf(row)
    .map(elementOf)
    .filter((element) => !designed.includes(element));
  for (const element of designed) element?.classList.remove('animated', 'fadeIn');
  arrange(container, [articles, categories], [...others, ...designed]);
  paintGround(container, offer);
}

function openArticle(id: Id, offer: Id, category: Id, args: PlayerOptions): void {
  if (isOn(args.no_article_click) || cache.get('articles', 'article_type', id) !== 'default') return;
  active.article = id;
  show(offer, category, args);
}

/** The designer may have an order of its own for each size of screen. */
function designedOrder(offer: Id, category: Id): string[][] {
  const path = [loc.id_location, 'settings', design, 'sort', 0, offer, category];
  const sort = path.reduce((found, key) => own(parseJson(found), key), localCache.design);
  return sortOf({ sort }).filter(([kind]) => kind === 'a' || kind === 'c');
}

function paintGround(container: JQuery, offer: Id): void {
  const shown = own(localCache.offers, offer)?.cart_pic;
  container.addClass('splashed');
  const colour = vrel.helpers.offer.getPublicOpts(offer).bgcolor || '';
  const image = hasPicture(shown) ? `url(${JSON.stringify(picture.get(shown))})` : 'none';
  container
    .parent()
    .css('background-color', '')
    .css({ backgroundColor: colour, backgroundImage: image, backgroundSize: 'cover' });
}

function playVideos(container: JQuery): void {
  for (const element of container.find('div.kesto-element-articles'))
    if (cache.get('articles', 'article_type', element.dataset.id) === 'video')
      $(element).attr('data-mute', 1).trigger('click');
}
