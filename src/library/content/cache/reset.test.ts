import { expect, test } from 'vitest';

declare let localCache: Record<string, any>;

test('the content is emptied as far as its caller wants', () => {
  Object.assign(vrel.active, { offer: 5, category: 51 });
  localCache = { articles: { 1: {} } };
  global_settings = { mobile_color: '#123' };
  vrel.app.resetLocalCache({ keepActive: true });
  expect([vrel.active.offer, locales.auth.en, global_settings.mobile_color]).toEqual([
    5,
    'Authorization Request',
    '#123',
  ]);
  vrel.app.resetLocalCache({ all: true, global_settings: true });
  expect([vrel.active.offer, localCache, loc, global_settings]).toEqual([0, {}, [], {}]);
});

test('requests of the station look like articles, and keep what they are', () => {
  vrel.app.helpers.loadFakeArticles();
  localCache.articles.auth.menu_name = 'other';
  vrel.app.helpers.loadFakeArticles();
  expect(localCache.articles).toEqual({
    auth: { article_type: 'request', menu_name: 'other' },
    absence: { article_type: 'absence' },
  });
});
