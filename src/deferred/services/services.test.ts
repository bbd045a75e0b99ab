import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

const { geocode, geolocation, custom_search, youtube } = vrel.api.google;
const service = (key: string) => ({ address: 'https://outside.example/', key });
const answers = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => {
  const search = { ...service('s'), engine: 'web', storeEngine: 'store' };
  const services = { geocoding: service('c'), geolocation: service('l'), videos: service('v'), search };
  globalThis.$ADDRESSES = { services };
  global_settings = {};
});

type Ask = (success: () => void, fail: () => void) => void;
const REPLY = { location: { lat: 47, lng: 8 } };

test.each<[path: string, query: object, result: object, ask: Ask]>([
  [
    'maps/api/geocode/json',
    { key: 'c', latlng: '47,8', result_type: 'country' },
    REPLY,
    (...told) => geocode.get.reverse(47, 8, '', ...told),
  ],
  ['geolocation/v1/geolocate', {}, REPLY.location, geolocation.get],
  [
    'customsearch/v1',
    { key: 's', cx: 'web', q: 'fish & chips' },
    REPLY,
    (...told) => custom_search.text('fish & chips', '', ...told),
  ],
  [
    'customsearch/v1',
    { key: 's', cx: 'store', q: 'menu', start: '11' },
    REPLY,
    (...told) => custom_search.text('menu', 11, ...told, 'Play Store'),
  ],
])('%s is asked with %j; only the caller hears of a failure', async (path, query, result, ask) => {
  const calls = fakeServers(() => (calls.length === 1 ? [200, REPLY] : [403, { error: 'Wrong key' }]));
  const [success, fail, pageWide] = [vi.fn(), vi.fn(), vi.fn()];
  $(document).on('ajaxError', pageWide);
  ask(success, fail);
  ask(success, fail);
  await answers();
  expect([calls[0].url, calls[0].fields]).toEqual([`https://outside.example/${path}`, query]);
  expect(success.mock.calls.map(([reply]) => reply)).toEqual([result]);
  expect([fail.mock.calls.length, pageWide.mock.calls.length]).toEqual([1, 0]);
});

test('a list of videos is asked for once, with the key of the app where it has one; an empty one tells nobody', async () => {
  const calls = fakeServers(({ fields }) => [200, { items: fields.playlistId === 'tour' ? [{ id: 1 }] : [] }]);
  const listed = vi.fn();
  youtube.getChannel('constructor', listed);
  global_settings.google_api_key = 'own';
  youtube.getVideos('tour', listed);
  await answers();
  youtube.getPlaylistItems('tour', listed);
  expect(listed.mock.calls).toEqual([[[{ id: 1 }]], [[{ id: 1 }]]]);
  expect(calls.map(({ fields }) => fields)).toEqual([
    { key: 'v', part: 'contentDetails', id: 'constructor', maxResults: '50' },
    { key: 'own', part: 'snippet', playlistId: 'tour', maxResults: '50' },
  ]);
});

test('a link to a channel that is not found is marked once, until it is mended', async () => {
  fakeServers(({ fields: { id } }) => (id === 'lost' ? undefined : [200, { items: id === 'harbour' ? [{}] : [] }]));
  const row = $('<div><input></div>').appendTo(document.body);
  const marks = [];
  for (const id of ['lost', 'none', 'harbour']) {
    youtube.checkIfExist(`https://videos.example/channel/${id}`, row.find('input'));
    await answers();
    marks.push(row.text());
  }
  expect(marks).toEqual(["Channel doesn't exist", "Channel doesn't exist", '']);
});
