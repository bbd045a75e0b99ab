import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { storage } from '../../core/storage';
import { weatherBlock } from './weather-block';

/** A reply of the service, as far as the block shows it. */
export interface Weather {
  /** Of the place. */
  name?: string;
  main: { temp: number; humidity: number };
  weather: { id: number; description: string }[];
  sys: { sunrise: number; sunset: number };
  clouds: { all: number };
  wind: { speed: number };
  /** When it was stored, in seconds. */
  cache_set?: number;
}

const CACHE = 'vrel.plugins.weather.cache';
const HOUR = 60 * 60;

/** The current weather of a place, which is a name or `coords;<latitude>;<longitude>`. It counts for an hour. */
export const weather = {
  cache: {
    get(place: string): Weather | false {
      const record = own<Weather>(parseJson(storage.get(CACHE)), place);
      return record && time.timestamp.UTC() - Number(record.cache_set) <= HOUR ? record : false;
    },

    set(place: string, record: Weather): void {
      record.cache_set = time.timestamp.UTC();
      storage.set(CACHE, JSON.stringify({ ...parseJson(storage.get(CACHE)), [place]: record }));
    },
  },

  get(place: string, success?: ((record: Weather) => void) | Unset, fail?: (() => void) | Unset): void {
    const known = weather.cache.get(place);
    if (known && success) success(known);
    if (!known)
      ask(place).then(
        (record) => {
          weather.cache.set(place, record);
          if (success) success(record);
        },
        () => fail && fail(),
      );
  },

  html: weatherBlock,
};

async function ask(place: string): Promise<Weather> {
  const { address, key } = options.weather;
  const [, lat, lon] = place.split(';');
  const where: Record<string, string> = place.includes('coords;') ? { lat, lon } : { q: place };
  const query = new URLSearchParams({ APPID: key, units: 'metric', ...where });
  const reply = await fetch(`${address}data/2.5/weather?${query}`);
  if (!reply.ok) throw new Error(reply.statusText);
  return reply.json();
}
