import { beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const player = vrel.platforms.station.modules.contentPlayer;
const shown = { id_menu_cart: 5, disabled: 0, deleted: 0 };
const article = (id_menu: number, more = {}) => ({
  ...shown,
  id_menu,
  id_category: 0,
  article_type: 'default',
  ...more,
});
let container: JQuery;

const elements = () => container.children('.kesto-element-articles, .kesto-element-categories');
const ids = () =>
  elements()
    .get()
    .map(({ dataset }) => Number(dataset.id));
const tap = (id: number) => elements().filter(`[data-id="${id}"]`)[0].click();
const update = () => vrel.react.react(null, null, container);

beforeEach(() => {
  container = $('<div>').appendTo($('<div>').appendTo(document.body));
  vrel.active.article = 0;
  vi.spyOn(vrel.statistic, 'add').mockImplementation(() => {});
  localCache = {
    offers: { 5: { ...shown, cart_type: 'default', sort: 'a:7,,c:3', publicOpts: '{"bgcolor":"red"}' }, 6: {} },
    cats: { 3: { ...shown, id_category: 3, parent_id: 0 } },
    articles: { 7: article(7), 8: article(8), 9: article(9, { disabled: 1 }), 10: article(10, { id_category: 3 }) },
  };
});

test("the list follows the content, in the owner's order and then the designer's, on the offer's ground", () => {
  player.init(5, null, { container });
  expect([ids(), container.parent()[0].style.backgroundColor]).toEqual([[8, 7, 3], 'red']);

  localCache.articles[8].disabled = 1;
  localCache.articles[9].disabled = 0;
  loc = { id_location: 2 };
  design = 1024;
  localCache.design = { 2: { settings: { 1024: JSON.stringify({ sort: { 0: { 5: { 0: 'x:9,a:7' } } } }) } } };
  update();
  expect(ids()).toEqual([9, 3, 7]);

  player.init(6, 0, { container });
  expect([ids(), container.parent()[0].style.backgroundColor]).toEqual([[], '']);
});

test('a category opens in place; an article is shown by the owner, and stays alone when the content changes', () => {
  const onHome = vi.spyOn(player, 'onHome');
  const args = { container, heading_click: vi.fn(), article_click: vi.fn() };
  player.init(5, 0, args);
  tap(3);
  expect([ids(), container.attr('data-id'), onHome.mock.calls.length]).toEqual([[10], '0-5-3', 1]);
  container.children('.kesto-element-headings')[0].click();
  expect(args.heading_click).toHaveBeenCalledOnce();

  tap(10);
  update();
  expect(args.article_click.mock.calls).toEqual([[container, '10']]);
  expect(container.children()).toHaveLength(0);
});

test("on request a plug-in's videos start without sound", () => {
  const started: unknown[] = [];
  const element = () => started.push(elements().filter('[data-id="8"]').attr('data-mute'));
  Object.assign(vrel.play.templates.articles, { video: vrel.play.templates.articles.default });
  Object.assign(vrel.play.bindings.articles, { video: { MOBILE: { element } } });
  localCache.articles[8].article_type = 'video';
  const article_click = vi.fn();
  for (const play_videos of [false, true]) player.init(5, 0, { container, play_videos, article_click });
  expect([started, article_click.mock.calls]).toEqual([['1'], []]);
});
