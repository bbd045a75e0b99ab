import type { OrderRow } from '../../../src/types/orders';

/** The rows of one order by their ids, which count from 1: a soup that waits, unless a row says otherwise. */
export function orderRows(...rows: Partial<Record<keyof OrderRow, unknown>>[]): Record<string, OrderRow> {
  const usual = {
    id_order_group: 12,
    order_number: 'A-12',
    order_status: 'sent',
    order_value: '1',
    id_menu_cart: 5,
    save_menu_price: '9.50',
    USER_INFO: '{}',
  };
  return Object.fromEntries(
    rows.map((row, place) => [place + 1, { ...usual, id_order: place + 1, ...row } as OrderRow]),
  );
}

/** The page of a unit test is the kitchen (3). The soup (1) is its own, the beer (2) the bar's. */
export function inTheKitchen(): void {
  Object.assign(globalThis, { qk_currency: 'CHF', username: 'kitchen', timezone: 'Europe/Zurich' });
  app.id_station = 3;
  vrel.storage.set('app', '{"station_enabled":true}');
  Object.assign(locales, { 11: { en: 'Soup' }, 12: { en: 'Beer' } });
  Object.assign(localCache, {
    stations: { 3: { name: 'Kitchen' }, 4: { name: 'Bar' } },
    offers: { 5: { id_station: '3' }, 6: { id_station: '4' } },
    articles: {
      1: { menu_name: 11, id_menu_cart: 5, article_type: 'default' },
      2: { menu_name: 12, id_menu_cart: 5, id_station: '4', article_allow_date: 1 },
    },
  });
  vrel.app.helpers.loadFakeArticles();
}
