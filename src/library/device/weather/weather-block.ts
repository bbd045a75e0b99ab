import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import type { Weather } from './weather';

/** The parts that the owner chose. */
type Shown = Partial<Record<'icon' | 'text' | 'sunrise' | 'sunset' | 'humidity' | 'clouds' | 'wind', unknown>>;

const DATA: [name: keyof Shown, icon: string, value: (record: Weather) => string][] = [
  ['sunrise', 'ion-ios-sunny-outline', ({ sys }) => clock(sys.sunrise)],
  ['sunset', 'ion-ios-moon', ({ sys }) => clock(sys.sunset)],
  ['humidity', 'ion-waterdrop', ({ main }) => `${main.humidity}%`],
  ['clouds', 'ion-ios-cloudy-outline', ({ clouds }) => `${clouds.all}%`],
  ['wind', 'ion-ios-paperplane-outline', ({ wind }) => `${wind.speed}m/s`],
];

/** Shows the weather. `all` means every part but the description. */
export function weatherBlock(record: Weather, shown: Shown, all = false): JQuery {
  const [{ id, description }] = record.weather;
  const degrees = part('h2', 'weather_degree', {}, `${escapeHtml(record.main.temp)}° `);
  if (all || isOn(shown.icon)) degrees.prepend(conditionIcon(id));
  const data = DATA.filter(([name]) => all || isOn(shown[name])).map(([name, classes, value]) =>
    part('div', `weather_${name}`, {}, `${icon(classes)} ${label(name, null, true)} ${escapeHtml(value(record))}`),
  );
  return part('div', 'weather_block', {}, [
    !!record.name && part('div', 'weather_place').text(record.name),
    degrees,
    isOn(shown.text) && part('div', 'weather_text', {}, escapeHtml(description)),
    part('div', 'weather_data_block', {}, data),
  ]);
}

/** The icon font and its table come with the page that wants them. */
function conditionIcon(id: number): JQuery | string {
  const condition = own(globalThis.weatherIcons, id);
  if (!condition) return '';
  const hasNoDayForm = (id >= 700 && id < 800) || (id >= 900 && id < 1000);
  const name = hasNoDayForm ? condition.icon : `day-${condition.icon}`;
  return part('i', 'weather_icon', { class: `wi weatherIcon wi-${name}` });
}

const clock = (seconds: number): string => time.output.date_and_time(seconds, true, true).split(' ')[1];
