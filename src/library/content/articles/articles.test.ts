import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PlayArgs } from '../renderer/args';

declare let localCache: Record<string, any>;

const settled = () => new Promise((done) => setTimeout(done));
const orderArticle = vi.fn();
const MENU = 'https://cdn.example/menu.pdf';

beforeEach(() => {
  Object.assign(globalThis, {
    qk_currency: 'CHF',
    docs: [{ id: 9, title: 'Menu', files: { en: MENU } }],
    pics: { 61: '/soup.svg' },
  });
  vi.spyOn(vrel.rules, 'isArticleBuyable').mockReturnValue(true);
  Object.assign(locales, {
    1: { en: 'Fish soup' },
    2: { en: 'With rouille' },
    3: { en: 'from 5.00' },
    4: { en: 'Take it' },
  });
  kesto_register_function('articles', 'orderArticle', orderArticle);
});

afterEach(() => $(document.body).empty());

const COLUMNS = {
  article_type: 'default',
  article_opts: '',
  otherOpts: '',
  menu_name: 1,
  menu_short_desc: 2,
  menu_desc: 2,
  menu_pics: 61,
  menu_pics_type: '',
  menu_price: '9.50',
  menu_special_price: '',
  article_promo_enable: 0,
  article_promo_start: 0,
  article_promo_end: 0,
  menu_price_range: 0,
  menu_btn_title: 0,
  menu_btn_icon: '',
  rating_results: '',
  rating_public: 1,
  article_duration: '50',
  article_download: 9,
  disabled: 0,
};

function draw(row: object = {}, args: PlayArgs = {}) {
  localCache.articles = { 5: { id_menu: 5, ...COLUMNS, ...row } };
  const element = vrel.play.article(5, $('<div>').appendTo(document.body), args);
  const part = (name: string) => $(element as JQuery).find(`[data-designer="${name}"]`);
  return { element, part, row: localCache.articles[5] };
}

const pressKey = (element: JQuery) =>
  element[0].dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true, cancelable: true }));

test('an article shows its row, and answers taps', async () => {
  const taps = vi.fn();
  const { bindings } = vrel.play;
  const bind = { element: taps, ...bindings.articles.default.MOBILE };
  const { element, part, row } = draw({}, { bind });
  expect(element?.is('.kesto-element-articles[data-id="5"][data-designer-group="default"]')).toBe(true);
  expect(part('menu_name').text()).toBe('Fish soup');
  expect(part('menu_pics').is('.visible:not(.square)')).toBe(true);
  expect(part('menu_pics')[0].style.backgroundImage).toContain('/soup.svg');
  expect(part('default_price').text()).toBe('9.50 CHF');
  part('button')[0].click();
  expect(orderArticle).toHaveBeenLastCalledWith({ articleId: 5 });
  pressKey(part('button'));
  expect(orderArticle).toHaveBeenCalledTimes(2);
  expect(taps).not.toHaveBeenCalled();
  element?.[0].click();
  expect(taps).toHaveBeenLastCalledWith(5, 'default');

  Object.assign(row, { menu_price: '10', menu_pics: 0, disabled: 1 });
  await settled();
  expect(part('default_price').text()).toBe('10.00 CHF');
  expect(part('menu_pics').hasClass('visible')).toBe(false);
  expect(part('text_container').hasClass('text-container-text-only')).toBe(true);
  expect(part('sold_out').text()).toBe('Sold out');
});

test.each<[type: string, row: object, key: string | undefined]>([
  ['a type', { article_type: 'event' }, 'event'],
  ['a type with options', { article_type: 'calendar', article_opts: '{"type":"flex"}' }, 'calendar_flex'],
  ['code', { article_type: 'default', article_opts: '{"type":"code"}' }, 'default'],
  ['a widget', { article_type: 'widget', article_opts: '{"type":"twitter"}' }, 'widget_twitter'],
  ['an unknown widget', { article_type: 'widget' }, undefined],
  ['an inherited name', { article_type: 'constructor' }, undefined],
])('%s chooses the template', (_type, row, key) => {
  const { element } = draw(row);
  expect(element?.attr('data-designer-group')).toBe(key);
  expect($('.kesto-element-articles')).toHaveLength(key ? 1 : 0);
});

test('every template of the app draws', () => {
  const error = vi.spyOn(console, 'error');
  for (const template of Object.keys(vrel.play.templates.articles).filter((name) => name !== '_all'))
    expect(draw({}, { template }).element?.attr('data-designer-group')).toBe(template);
  expect(error).not.toHaveBeenCalled();
});

test('each article of a list is its own, and plug-ins may change them at any time', () => {
  const bind = vrel.play.bindings.articles.default.MOBILE;
  const list = $('<div>').appendTo(document.body);
  const row = { ...COLUMNS, article_type: 'default' };
  localCache.articles = { 5: { id_menu: 5, ...row }, 6: { id_menu: 6, ...row, menu_name: 4 } };
  const names = (...ids: number[]) => ids.map((id) => vrel.play.article(id, list, { bind })?.text().split(' ')[0]);
  expect(names(5, 6)).toEqual(['Fish', 'Take']);
  const buttons = list.find('[data-designer="button"]');
  pressKey(buttons.eq(1));
  expect(orderArticle).toHaveBeenLastCalledWith({ articleId: 6 });

  kesto_extend_template('mobile', 'article', 'new', (article: JQuery, _args: unknown, row: any) =>
    row.id_menu === 6 ? article.prepend('New ', '<i v-text="id_menu">').removeAttr(':click') : article,
  );
  expect(names(5, 6, 5)).toEqual(['Fish', 'New', 'Fish']);
  expect(list.find('i[data-designer!="button_icon"]').text()).toBe('6');
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test("a plug-in's row without prices, which comes first, costs the others nothing", () => {
  localCache.articles = { 1: { id_menu: 1, article_type: 'default' }, 5: { id_menu: 5, ...COLUMNS } };
  const prices = [1, 5].map((id) => vrel.play.article(id, $('<div>').appendTo(document.body)));
  expect(prices.map((article) => article?.find('.active-price').text())).toEqual(['0.00 CHF', '9.50 CHF']);
});

test('a copy that others change before it comes alive has each value in its place', async () => {
  localCache.articles = { 5: { id_menu: 5, ...COLUMNS }, 6: { id_menu: 6, ...COLUMNS, menu_name: 4 } };
  const list = $('<div>').appendTo(document.body);
  const names = () => list.find('[data-designer="text_container"]').map((_index, { textContent }) => textContent);
  const hidden = $('<div>');
  vrel.play.article(5, list);
  vrel.play.article(6, hidden)?.find('[data-designer="text_container"]').prepend('<i>New: </i>');
  hidden.appendTo(list);
  await expect.poll(() => names().get()).toEqual(['Fish soupWith rouille', 'New: Take itWith rouille']);

  kesto_extend_template('mobile', 'article', 'side', (article: JQuery, _args: unknown, row: any) => {
    if (row.id_menu === 5) return article;
    article.find('[data-designer="text_container"]').prepend('<i v-text="id_menu">');
    vrel.play.article(5, article);
    return article;
  });
  vrel.play.article(5, list.empty());
  vrel.play.article(6, list);
  await expect
    .poll(() => names().get())
    .toEqual(['Fish soup', '6Take it', 'Fish soup'].map((name) => `${name}With rouille`));
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test('a plug-in may take over a button: its taps still open no article', () => {
  const [buy, element] = [vi.fn(), vi.fn()];
  kesto_extend_template('mobile', 'article', 'buy', (article: JQuery) => {
    article.find('[data-designer="button"]').removeAttr('v-on:click.stop.prevent').on('click', buy);
    return article;
  });
  draw({}, { bind: { element } }).part('button')[0].click();
  expect([buy.mock.calls.length, element.mock.calls.length]).toEqual([1, 0]);
  delete window.$KESTO_EXTEND_TEMPLATES;
});

test('a block that a plug-in replaces shows the values of each row', () => {
  const list = $('<div>').appendTo(document.body);
  localCache.articles = { 5: { id_menu: 5, ...COLUMNS }, 6: { id_menu: 6, ...COLUMNS, menu_price: '32' } };
  const prices = () => [5, 6].map((id) => vrel.play.article(id, list)?.find('.active-price').text());
  expect(prices()).toEqual(['9.50 CHF', '32.00 CHF']);

  const { getPricing } = vrel.play.templates.articles._all;
  kesto_extend_play('articles', '_all', 'templates', 'getPricing', (id: number, article: JQuery) =>
    article.append(`<b class="active-price">${id}: ${vrel.play.helpers.get('menu_price')}</b>`),
  );
  expect(prices()).toEqual(['5: 9.50', '6: 32']);
  Object.assign(vrel.play.templates.articles._all, { getPricing });
});

test.each(['default', 'with_offer'])('an offer drawn inside an article leaves it its name and taps: %s', (template) => {
  localCache.offers = { 7: { id_menu_cart: 7, cart_type: 'default', cart_name: 4 } };
  const addOffer = (article: JQuery): JQuery => {
    vrel.play.offer(7, article);
    return article;
  };
  const templates: Record<string, any> = vrel.play.templates.articles;
  templates.with_offer = (id: number, article: JQuery) => templates.default(id, addOffer(article));
  const [element, btn] = [vi.fn(), vi.fn()];
  const drawn = draw({}, { template, append: [addOffer], bind: { element, btn } });
  delete templates.with_offer;
  expect(drawn.part('menu_name').text()).toBe('Fish soup');
  drawn.part('button')[0].click();
  drawn.element?.[0].click();
  expect([btn.mock.calls.length, element.mock.calls]).toEqual([1, [[5, template]]]);
});

test('callers may leave out blocks', () => {
  const { part } = draw({}, { no_buttons: true, no_pricing: true, no_ratings: true });
  expect(part('text_container')).toHaveLength(1);
  expect(
    part('button_container').add(part('button')).add(part('price_container')).add(part('rating_results')),
  ).toHaveLength(0);
});

test('without order rules there is nothing to press, nor in an offer that is off, until the kitchen opens', async () => {
  vi.mocked(vrel.rules.isArticleBuyable).mockRestore();
  localCache.offers = { 7: { publicOpts: '{"out":[]}', disabled: 0 } };
  const buttons = draw({ id_menu_cart: 7 }).part('button_container');
  const change = async (values: object) => {
    Object.assign(localCache.offers[7], values);
    await settled();
    return buttons.hasClass('hidden');
  };
  expect(buttons.hasClass('hidden')).toBe(true);
  expect(await change({ publicOpts: '{"out":[{"table":1}]}' })).toBe(false);
  expect(await change({ disabled: 1 })).toBe(true);
  expect(await change({ disabled: 0 })).toBe(false);
  expect(draw({}, { template: 'download' }).part('button_container').hasClass('hidden')).toBe(false);
});

const now = Math.floor(Date.now() / 1000);
const PROMOTION = { menu_special_price: '7', article_promo_enable: 1 };

test.each<[name: string, row: object, shown: string, paid: number]>([
  ['usual', {}, '9.50 CHF', 9.5],
  ['in words', { menu_price_range: 3 }, 'from 5.00', 9.5],
  ['promoted', { ...PROMOTION, menu_price_range: 3 }, '7.00 CHF', 7],
  ['promoted later', { ...PROMOTION, article_promo_start: now + 60 }, '9.50 CHF', 9.5],
  ['promoted until now', { ...PROMOTION, article_promo_end: String(now - 1) }, '9.50 CHF', 9.5],
  ['switched off', { ...PROMOTION, article_promo_enable: '0' }, '9.50 CHF', 9.5],
  ['promoted by an empty switch', { ...PROMOTION, article_promo_enable: '' }, '7.00 CHF', 7],
  ['promoted without a price', { article_promo_enable: 1 }, '9.50 CHF', 9.5],
])('the price is %s', (_name, row, shown, paid) => {
  const { part, row: article } = draw(row);
  expect(part('default_price').text()).toBe(shown);
  expect(part('special_price').hasClass('vHidden')).toBe(paid === 9.5);
  const values = [article.menu_price, article.menu_special_price, article.article_promo_enable] as const;
  const { getPricingOutput } = vrel.play.methods.articles._all;
  const { article_promo_start: start, article_promo_end: end } = article;
  expect(getPricingOutput(...values, start, end, false, true)).toBe(paid);
  expect(getPricingOutput(...values, start, end, true)).toBe(paid === 7);
});

test.each<[rating: string, settings: object, filled: number, all: number, words: string]>([
  ['3.2:7', {}, 4, 5, '3.2 7 Ratings'],
  ['12:1', { rating_max_value: 10 }, 10, 10, '10 1 Ratings'],
  ['4', {}, 4, 5, '4 0 Ratings'],
])('the rating %s has its stars', (rating, settings, filled, all, words) => {
  global_settings = settings;
  const { part } = draw({ rating_results: rating });
  expect([part('rating_star').filter('.ion-star').length, part('rating_star').length]).toEqual([filled, all]);
  expect(part('rating_results').text().replace(/\s+/g, ' ')).toBe(words);
  global_settings = {};
});

test.each([
  ['{"selected_icon":"","selected_color":"red"}', 'red'],
  ['', ''],
])('with the design "%s" a star has the colour "%s" of its own', (rating_design, colour) => {
  global_settings = { rating_design };
  const [star] = draw({ rating_results: '4' }).part('rating_star');
  expect([star.className, star.style.color]).toEqual(['ion-star', colour]);
  global_settings = {};
});

test.each<[rating: string, isPublic: unknown, isShown: boolean]>([
  ['4.5:12', 1, true],
  ['4.5', undefined, true],
  ['4.5:12', '0', false],
  ['0:3', 1, false],
  ['4.5:0', 1, false],
  ['', 1, false],
])('a rating %s with the switch %s', (rating, isPublic, isShown) => {
  expect(vrel.play.methods.articles._all.hasRatings(rating, isPublic)).toBe(isShown);
});

test('a button says what the article, the app or the language calls it', () => {
  const button = (row = {}) => draw(row).part('button').text().trim();
  expect(button()).toBe('Add');
  global_settings = { ecommerce_default_btn_text: '{"en":"To the tray"}' };
  expect(button()).toBe('To the tray');
  expect(button({ menu_btn_title: 4 })).toBe('Take it');
  expect(draw({ menu_btn_icon: 'ion-bag' }).part('button_icon').attr('class')).toBe('ion-bag');
  global_settings = {};
});

test('words that come late are on the copies that are drawn from then on', () => {
  const button = () => draw({}, { template: 'articles_showcase' }).part('button').text().trim();
  languages.activeLang = 'pt';
  expect(button()).toBe('Add');
  vrel.localizations.pt = { add: 'Juntar' };
  expect(button()).toBe('Juntar');
  languages.activeLang = 'en';
});

test('a document is a link in a browser, and a missing one says so', () => {
  const missing = vi.spyOn(vrel.popup, 'unknown_error').mockImplementation(() => {});
  const bind = vrel.play.bindings.articles.download.MOBILE;
  const link = draw({ article_type: 'download' }, { bind }).part('button_download');
  expect([link.attr('href'), link.attr('download')]).toEqual([MENU, 'Menu.pdf']);
  const { part } = draw({ article_type: 'download', article_download: 8 }, { bind });
  part('button_download')[0].click();
  part('button_open')[0].click();
  expect(missing.mock.calls).toEqual([['sorry_download_unav'], ['sorry_download_unav']]);
});

test("a document shows a picture of its own, and never the app's default", () => {
  pics = { 1: '/default.svg', 9: '/menu.svg' };
  const shows = (article_download: number) =>
    draw({ article_type: 'download', article_download }).part('article_download').hasClass('visible');
  expect([9, 8].map(shows)).toEqual([true, false]);
});

test('a plug-in gives a link button its work', () => {
  const [tapped, shown] = [vi.fn(), vi.fn()];
  window.$KESTO_REGISTER_BUTTON_FUNCTION = { call_us: tapped };
  window.$KESTO_REGISTER_BUTTON_FUNCTION_CONDITION = { call_us: shown };
  const options = '{"type":"link_btn","icon":"ion-ios-telephone","btnSize":"default","btnColor":"#0f3d4c"}';
  const row = { article_type: 'text', article_opts: options, menu_short_desc: 'call_us' };
  const { element, part } = draw(row, { bind: vrel.play.bindings.articles.text_link_btn.MOBILE });
  expect(element?.hasClass('btn-container-default')).toBe(true);
  expect(part('text_link_btn_block').attr('class')).toBe('kesto-btn');
  expect(part('text_link_btn_block')[0].style.getPropertyValue('--ink')).toBe('#ffffff');
  expect(part('text_link_btn_icon').attr('class')).toBe('ion-ios-telephone');
  element?.[0].click();
  expect(tapped).toHaveBeenCalledWith(5);
  expect(shown.mock.lastCall?.[0].id_menu).toBe(5);

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  window.$KESTO_REGISTER_BUTTON_FUNCTION = {};
  element?.[0].click();
  expect(warn.mock.lastCall?.[0]).toContain('"call_us"');
});

test.each([
  ['50', false],
  ['0', true],
  [null, true],
])('an appointment that takes %s minutes keeps silent about it: %s', (article_duration, isHidden) => {
  const { part } = draw({ article_type: 'calendar', article_opts: '{"type":"defined"}', article_duration });
  expect([part('article_duration').text(), part('article_duration').hasClass('hidden')]).toEqual([
    ` ${article_duration ?? ''} min`,
    isHidden,
  ]);
});

test("an owner's code goes into its article", () => {
  const code = (options: object, row = {}) => {
    const { element } = draw({ article_type: 'code', otherOpts: JSON.stringify(options), ...row });
    return element?.find('.code-container').html();
  };
  expect(code({ code: 'a<br><i>$el</i>' })).toBe("a <i>$('.kesto-element-articles[data-id=5]')</i>");
  const texts = { is_multilanguage: 1, code_multilanguage: '{"en":"Hello","de":"Hallo"}' };
  expect(code(texts)).toBe('Hello');
  expect(code({ code: '<a href="//x?lan=Facebook">' })).toBe('spam');
  expect(code({ type: 'src', src: '/x.js' })).toBe('<script src="/x.js"></script>');
  expect(code({ code: 'a' }, { disabled: '1' })).toBeUndefined();
});

test("an owner's code follows the language, and runs again only if it has other words", async () => {
  const texts = { is_multilanguage: 1, code_multilanguage: '{"en":"Hello","de":"Hallo"}' };
  const [greeting, clock] = [texts, { code: '<i>8:00</i>' }].map((options) => {
    const { element } = draw({ article_type: 'code', otherOpts: JSON.stringify(options) });
    return element?.find('.code-container i').text('8:01').end() as JQuery;
  });
  languages.activeLang = 'de';
  await settled();
  expect([greeting.text(), clock.text()]).toEqual(['Hallo', '8:01']);
  languages.activeLang = 'en';
});

test('names of accounts are text', () => {
  const opts = { type: 'twitter', widget_data: '<b>harbour</b>' };
  const { element } = draw({ article_type: 'widget', article_opts: JSON.stringify(opts) });
  expect(element?.text()).toBe('Tweets by <b>harbour</b>');
  expect(draw({ article_type: 'widget', article_opts: '{"type":"twitter"}' }).element?.text()).toBe('');
  opts.type = 'facebook';
  const frame = draw({ article_type: 'widget', article_opts: JSON.stringify({ ...opts, events: 1 }) }).part(
    'widget_facebook_iframe',
  );
  expect(frame.attr('src')).toContain('href=%3Cb%3Eharbour%3C%2Fb%3E');
  expect(frame.attr('src')).toMatch(/&tabs=events$/);
});

test.each([
  ['Lucerne', 'Lucerne'],
  ['coords;47.05;8.3', '<b>Luzern</b>'],
])('the weather of %s names its place', (place, name) => {
  const record = { name: '<b>Luzern</b>', main: { temp: 3 }, weather: [{ id: 800 }] };
  vrel.plugins.weather.cache.set(place, record as any);
  const { part } = draw({
    article_type: 'widget',
    article_opts: JSON.stringify({ type: 'weather', widget_data: place }),
  });
  expect(part('weather_place').text()).toBe(name);
});

test('weather that has grown old on the screen is asked for again, but no place that the service does not know', () => {
  vi.useFakeTimers();
  const { weather } = vrel.plugins;
  const record: any = { main: { temp: 3 }, weather: [{ id: 800 }] };
  weather.cache.set('Bern', record);
  const get = vi.spyOn(weather, 'get').mockImplementation((place, done) => {
    if (place === 'Bern' && done) done(record);
  });
  for (const widget_data of ['Bern', 'Atlantis']) {
    const article_opts = JSON.stringify({ type: 'weather', widget_data });
    draw({ article_type: 'widget', article_opts }).element?.appendTo(document.body);
  }
  const asked = () => get.mock.calls.map(([place]) => place);
  vi.advanceTimersByTime(59 * 60_000);
  expect(asked()).toEqual(['Bern', 'Atlantis']);
  vi.advanceTimersByTime(2 * 60_000);
  expect(asked()).toEqual(['Bern', 'Atlantis', 'Bern']);
  vi.useRealTimers();
});
