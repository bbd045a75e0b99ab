import { beforeEach, expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../../journeys/support/unit/forms';
import '../../../../../platform/outside/place-picker.js';

beforeEach(() => {
  vi.useFakeTimers();
  vrel.api.google.address_lookup.loading_api = 'finished';
});

function type(block: JQuery, text: string): void {
  const [input] = block.find('input').val(text);
  input.focus();
  input.dispatchEvent(new Event('input'));
}

function pick(block: JQuery, text: string): void {
  type(block, text);
  $('.pac-item')[0].click();
  vi.advanceTimersByTime(100);
}

test('a picked place fills its columns, also a locked one, and none of another group', () => {
  const keys = ['coordinates', 'coordinates_lat', 'coordinates_lng', 'city', 'zip_code', 'maps', 'country', 'land'];
  const targets = Object.fromEntries(keys.map((key) => [`address_put_${key}`, key]));
  const { block, values } = formOf({
    bill: { type: 'json', name: 'bill', jsonData: drawn({ city: {} }) },
    street: { type: 'address', address_get_street_only: '1', ...targets },
    ...Object.fromEntries(keys.map((key) => [key, {}])),
    zip_code: { onNull: { label: 'Unknown' } },
    country: { type: 'select', values: 'countries' },
    land: { multilanguage: 1 },
  });
  pick(block('street'), 'see');
  expect(values()).toEqual({
    bill: '{"city":""}',
    street: 'Seeweg 4',
    coordinates: '47.366,8.541',
    coordinates_lat: '47.366',
    coordinates_lng: '8.541',
    city: 'Zürich',
    zip_code: '8001',
    maps: 'https://maps.example/?q=47.366,8.541',
    country: 'CH',
    land: '{"en":"Switzerland"}',
  });
});

test('a hook takes the place instead', () => {
  const onChange = 'args.ele.val([args.lat, args.long, postal_code, locality, country_code].join(" "))';
  const { block, values } = formOf({ street: { type: 'address', address_put_city: 'city', onChange }, city: {} });
  pick(block('street'), 'markt');
  expect(values()).toEqual({ street: '46.948 7.447 3011 Bern CH', city: '' });
});

test('where only picked places pass, a stored one does until somebody types; any number of picks do', () => {
  const street = { type: 'address', validate: 'google_maps' };
  const { block, values } = formOf({ street }, { data: { street: 'Quai 1' } });
  block('street').find('input').trigger('keyup');
  expect(values()).toEqual({ street: 'Quai 1' });
  for (const name of ['Seeweg 4', 'Marktgasse 1']) {
    type(block('street'), name);
    expect(values()).toBeUndefined();
    block('street')
      .find('input')[0]
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    vi.advanceTimersByTime(100);
    expect(values()).toBeUndefined();
    pick(block('street'), name);
    expect(values()?.street).toMatch(`${name}, `);
  }
});

test('an input has one list of suggestions, which leaves the page with it', () => {
  const { block } = formOf({ from: { type: 'address' }, to: { type: 'address' } });
  for (const key of ['from', 'to', 'from', 'to']) type(block(key), 'see');
  expect($('.pac-container')).toHaveLength(2);
  block('from').remove();
  expect([$('.pac-container').length, $('.pac-item').length]).toEqual([1, 1]);
});
