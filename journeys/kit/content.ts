/*
 * Loads the demo content into the globals that the app reads, and draws the app's own pages of
 * offers, categories, articles and members from it. The globals are filled on import, before a
 * page is built. Each export returns a page that is still empty; its draw callback runs in a
 * timeout, after the caller has had time to insert it.
 */
import { type Columns, openContent } from '../../platform/business/content';
import columns from '../../platform/demo/columns.json';
import demo from '../../platform/demo/harbour-kitchen/content.json';
import town from '../../platform/demo/old-town/app.json';

declare let localCache: Record<string, any>;

/**
 * Four parts become globals of their own; the remaining tables go into localCache.
 */
const {
  locales: texts,
  pics: pictures,
  docs: documents,
  videos: films,
  ...tables
} = openContent(demo, columns as Columns);
Object.assign(globalThis, { locales: texts, pics: pictures, docs: documents, videos: films });
Object.assign(localCache, tables);
Object.assign(loc, { id_menu_carts: '5,6,7' });
// Works only once the tables are in localCache. Article 504 is among those drawn below, so the
// list has a disabled one.
localCache.articles[504].disabled = 1;

const { play } = vrel;
/**
 * Hooks that do nothing, for drawing without the app's own reactions.
 */
const bind = { element() {}, menu_desc() {}, btn() {} };

/** A page of the app, as the page stack opens it. */
function page(offer: number, category: number, draw: (content: JQuery) => void): JQuery {
  const content = vrel.ele.div('main', null, { 'data-offer': offer, 'data-category': category });
  // Elements come alive in the page.
  setTimeout(() => draw(content));
  return vrel.ele.div('kit-page', content);
}

export const offers = (): JQuery[] => [
  page(0, 0, (content) => {
    for (const id of [5, 6, 7]) play.offer(id, content, { bind });
  }),
];

export const categories = (): JQuery[] => [
  page(5, 0, (content) => {
    play.heading('offers', 5, 0, content);
    for (const id of [54, 51, 52, 53, 58, 55]) play.category(id, content, { bind });
  }),
];

export const articles = (): JQuery[] => [
  page(5, 52, (content) => {
    play.heading('cats', 5, 52, content);
    for (const id of [503, 502, 504, 501, 505, 512, 801, 508, 509, 804]) play.article(id, content, { bind });
  }),
];

export const members = (): JQuery[] => [
  page(0, 0, (content) => {
    // page() has set data-offer, which this list does without.
    content.addClass('hotels').removeAttr('data-offer');
    // Moves each key into its member as _key; a _key of the member's own would win, as it is
    // spread later.
    const list = Object.entries(town.pages['page-0']).map(([_key, member]) => ({ _key, ...member }));
    // Must be set before the loop, which hands play.hotel nothing but a key.
    whitelabel = { data: { settings: town.settings, pages: { 'page-0': list } } };
    for (const { _key } of list) play.hotel(_key, content, { bind });
  }),
];
