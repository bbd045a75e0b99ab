import { beforeEach, expect, test, vi } from 'vitest';

declare let localCache: Record<string, any>;

const { storage } = vrel;
const stored = (key: string) => JSON.parse(storage.get(key) || 'null');
const content = {
  categories: { 51: { name: 'Soups' } },
  pics: { object: { 1: '/soup.svg' } },
  perm: '{"perms":{"perm_editOffers":1}}',
  design: { 7: { design_value: { 31: '{}' } } },
};

beforeEach(() => {
  localStorage.clear();
  window.$KESTO_REGISTER_ENTITY = {};
  localCache = { cats: { 50: { name: 'Old' }, 51: { name: 'Soup', own: 1 } } };
  kesto_register_entity('localCache', 'cats', 'c');
  kesto_register_entity('localCache', 'cats', 'categories');
  kesto_register_entity('pics', '', 'pics');
  kesto_register_entity('app', 'station_perms', 'perm');
  kesto_register_entity('localCache', 'design', 'design');
});

test('a reply fills the page, row by row, and is stored', () => {
  const row = localCache.cats[51];
  app.station_perms = '{}' as any; // as older builds stored it
  vrel.localCache.init(content);
  expect(localCache).toEqual({ cats: { 51: { name: 'Soups', own: 1 } }, design: { 31: '{}' } });
  expect(localCache.cats[51]).toBe(row);
  expect(pics).toEqual({ 1: '/soup.svg' });
  expect(app.station_perms).toEqual({ perms: { perm_editOffers: 1 } });
  expect(stored('localCache')).toEqual({ cats: content.categories, design: { 31: '{}' } });
  expect(stored('pics')).toEqual({ 1: '/soup.svg' });
  expect(stored('app').station_perms).toEqual(app.station_perms);
});

test('an empty reply brings everything back, but no row that was written as nothing', () => {
  const pictures = { ...content.pics.object, 2: null };
  vrel.localCache.init({ ...content, categories: { ...content.categories, 52: null }, pics: pictures });
  Object.assign(globalThis, { localCache: {}, pics: {} });
  app.station_perms = {};
  vrel.localCache.init({});
  expect(localCache).toEqual({ cats: content.categories, design: { 31: '{}' } });
  expect(pics).toEqual({ 1: '/soup.svg' });
  expect(app.station_perms).toEqual({ perms: { perm_editOffers: 1 } });
});

test('a record comes back as one, also if a server wrote an empty list, or an older build a text', () => {
  kesto_register_entity('basket', '', 'basket');
  vrel.localCache.init({ basket: [] });
  app.station_opts = '{"printer":1}' as any;
  vrel.cache.app.save(true);
  vrel.localCache.init({});
  expect([basket, app.station_opts]).toEqual([{}, { printer: 1 }]);
});

test("a plug-in's global comes back with all that it held", () => {
  for (const entity of ['boats', 'piers']) kesto_register_entity('harbour', entity, entity);
  const harbour = { boats: { 1: { name: 'Albatros' } }, piers: { 4: { name: 'West' } } };
  vrel.localCache.init(harbour);
  Object.assign(window, { harbour: undefined });
  vrel.localCache.init({});
  expect((window as any).harbour).toEqual(harbour);
});

test('a copy for which the device lacks room is no copy: the next start downloads the content', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vrel.localCache.init(content);
  const { setItem } = Storage.prototype;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (key === 'pics') throw new Error('full');
    setItem.call(this, key, text);
  });
  vrel.localCache.init({ ...content, pics: { 2: '/stew.svg' } });
  expect(login.localCacheExists()).toBe(false);
  expect(localCache.cats).toMatchObject(content.categories);
  vi.restoreAllMocks();
});

test('the next reply replaces the stored tables, and leaves alone what it lacks in memory', () => {
  vrel.localCache.init(content);
  kesto_register_entity('localCache', 'offers', 'o');
  vrel.localCache.init({ o: { 5: { cart_name: 1 } } });
  expect(Object.keys(localCache)).toEqual(['cats', 'design', 'offers']);
  expect(stored('localCache')).toEqual({ offers: { 5: { cart_name: 1 } } });
  expect(stored('pics')).toEqual({ 1: '/soup.svg' });
});

test('an entity whose condition isn’t met is passed over, and a failing plug-in stops nothing', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [skipped, ran] = [vi.fn(), vi.fn()];
  const fails = () => {
    throw new Error('no');
  };
  kesto_register_entity('localCache', 'a', 'a', () => 1, skipped);
  kesto_register_entity('localCache', 'b', 'b', () => true, fails);
  kesto_register_entity('localCache', 'c', 'c', null, ran);
  vrel.localCache.init({ a: { 1: 1 }, b: { 1: 1 } });
  expect(localCache).toMatchObject({ b: { 1: 1 } });
  expect(localCache).not.toHaveProperty('a');
  expect(skipped).not.toHaveBeenCalled();
  expect(ran).toHaveBeenCalledTimes(1);
  log.mockRestore();
});

test('added tables replace those in memory, and join those in the store', () => {
  vrel.localCache.init(content);
  vrel.localCache.extend({ cats: { 52: { name: 'Mains' } } });
  expect(localCache.cats).toEqual({ 52: { name: 'Mains' } });
  expect(stored('localCache').cats).toEqual({ 51: { name: 'Soups' }, 52: { name: 'Mains' } });
});
