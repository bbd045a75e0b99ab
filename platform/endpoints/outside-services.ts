import { readFile } from 'node:fs/promises';
import { Reply } from '../server/reply';
import type { Route } from '../server/route';

const NOTHING_FOUND = { items: [] };
const CHANNEL = { items: [{ id: 'x' }] };

/** What the app asks of others: the weather, maps, a web search, lists of videos. */
export const outsideRoutes: Route[] = [
  ['GET', 'OUTSIDE', 'data/2.5/weather', weather],
  ['GET', 'OUTSIDE', 'maps/api/js', placePicker],
  ['GET', 'OUTSIDE', 'maps/api/geocode/json', () => ({ status: 'OK', results: [] })],
  ['POST', 'OUTSIDE', 'geolocation/v1/geolocate', () => ({ location: { lat: 47.37, lng: 8.54 } })],
  ['GET', 'OUTSIDE', 'customsearch/v1', () => NOTHING_FOUND],
  ['GET', 'OUTSIDE', 'youtube/v3/channels', () => CHANNEL],
  ['GET', 'OUTSIDE', 'youtube/v3/playlists', () => CHANNEL],
  ['GET', 'OUTSIDE', 'youtube/v3/playlistItems', () => CHANNEL],
];

const HOUR = 3600;

/** Always a fine day, from five to seven o'clock UTC. */
function weather(): object {
  const midnight = Math.floor(Date.now() / 1000 / HOUR / 24) * 24 * HOUR;
  return {
    main: { temp: 21.4, humidity: 48 },
    weather: [{ id: 800, description: 'clear sky' }],
    sys: { sunrise: midnight + 5 * HOUR, sunset: midnight + 19 * HOUR },
    clouds: { all: 5 },
    wind: { speed: 2.1 },
  };
}

async function placePicker(): Promise<Reply> {
  return new Reply(await readFile('platform/outside/place-picker.js'), 'text/javascript');
}
