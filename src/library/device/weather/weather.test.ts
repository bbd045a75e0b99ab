import { afterEach, expect, test, vi } from 'vitest';

const { weather } = vrel.plugins;
const RECORD = {
  main: { temp: 21.4, humidity: 48 },
  weather: [{ id: 800, description: 'clear sky' }],
  sys: { sunrise: 1760000000, sunset: 1760040000 },
  clouds: { all: 5 },
  wind: { speed: 2.1 },
};
const ask = vi.fn(async (_address: string) => Response.json(RECORD));
vi.stubGlobal('fetch', ask);

const get = (place: string) =>
  new Promise((done) =>
    weather.get(
      place,
      (record) => done(record.main.temp),
      () => done('failed'),
    ),
  );

afterEach(() => {
  vi.useRealTimers();
  ask.mockClear();
});

test('the weather of a place counts for an hour', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  expect(await get('Berlin')).toBe(21.4);
  vi.advanceTimersByTime(3600_000);
  await get('Berlin');
  expect(ask).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(1000);
  await get('Berlin');
  expect(ask).toHaveBeenCalledTimes(2);
});

test('a place is a name or a point', async () => {
  await get('Zürich');
  await get('coords;48.1;11.5');
  const queries = ask.mock.calls.map(([address]) => Object.fromEntries(new URL(address).searchParams));
  expect(queries).toMatchObject([
    { q: 'Zürich', units: 'metric' },
    { lat: '48.1', lon: '11.5' },
  ]);
  expect(queries[1]).not.toHaveProperty('q');
});

test('a place that the service does not know is asked for again', async () => {
  ask.mockResolvedValueOnce(new Response('', { status: 404 }));
  expect([await get('Atlantis'), await get('Atlantis')]).toEqual(['failed', 21.4]);
});

test('the block shows what the owner chose', () => {
  timezone = 'Europe/Zurich';
  vi.stubGlobal('weatherIcons', { 800: { icon: 'sunny' }, 701: { icon: 'fog' } });
  const names = (block: JQuery) =>
    block
      .find('[data-designer]')
      .get()
      .map((part) => part.dataset.designer?.slice(8));
  const some = weather.html(RECORD, { text: 1, wind: '1' });
  expect(names(some)).toEqual(['degree', 'text', 'data_block', 'wind']);
  expect(some.text()).toBe('21.4° clear sky Wind 2.1m/s');

  const all = weather.html({ ...RECORD, weather: [{ id: 701, description: '' }] }, {}, true);
  expect(names(all)).toEqual(['degree', 'icon', 'data_block', 'sunrise', 'sunset', 'humidity', 'clouds', 'wind']);
  expect(all.find('i').first().attr('class')).toBe('wi weatherIcon wi-fog');
  const sunrise = all.appendTo(document.body).find('[data-designer="weather_sunrise"]');
  expect(sunrise.text()).toBe(' Sunrise 10:53');
  languages.activeLang = 'de';
  vrel.react.labels();
  expect(sunrise.text()).toBe(' Sonnenaufgang 10:53');
});
