import { div } from '../../../library/ui/elements/element';
import { intervalOf, listedTimes, openTimes } from './options';
import type { View } from './panel';
import type { Picker } from './picker';
import { type Minutes, writeTime } from './values';

/** Without a value the list begins this many px down: hardly anybody wants the first hours of the night. */
const NIGHT = 150;

const FREE = '[role="option"]:not([aria-disabled="true"])';

/** The times of a day, an hour to a line where they divide like that. */
export function timeList(picker: Picker<Minutes>): View {
  const { value, options } = picker;
  const { min, max } = picker.limits;
  const open = openTimes(options, min, max);

  const list = div('picker-times', '', { role: 'listbox', 'aria-label': picker.input.attr('aria-label') });
  list.css('--columns', [3, 6].includes(60 / intervalOf(options)) ? '3' : '4');
  for (const minutes of listedTimes(options)) {
    const isFree = open.includes(minutes);
    const state = { 'aria-selected': minutes === value, 'aria-disabled': !isFree, ...(isFree && { tabindex: -1 }) };
    list.append(div('picker-time', writeTime(minutes), { role: 'option', 'data-minutes': minutes, ...state }));
  }

  // A stored time may lie between those of the list.
  const free = list.find(FREE).toArray();
  let stop = free.find((option) => minutesOf(option) >= (value ?? 0)) ?? free[free.length - 1];
  const moveStop = (option?: HTMLElement): void => {
    if (!option) return;
    stop.tabIndex = -1;
    stop = option;
    stop.tabIndex = 0;
  };
  moveStop(stop);

  list.on('click', FREE, ({ currentTarget }) => picker.select(minutesOf(currentTarget)));
  list.on('focusin', FREE, ({ currentTarget }) => moveStop(currentTarget));
  list.on('keydown', FREE, (event) => {
    const option: HTMLElement = event.currentTarget;
    const isChoice = event.key === 'Enter' || event.key === ' ';
    const next = neighbour(list, option, event.key);
    if (!isChoice && !next) return;
    event.preventDefault();
    event.stopPropagation();
    if (next) next.focus();
    else if (!event.originalEvent?.repeat) option.click();
  });

  return {
    element: div('', [div('picker-head', div('picker-title', picker.title)), list]),
    reveal(): void {
      if (value === undefined) moveStop(free.find((option) => option.offsetTop >= NIGHT));
      // With the line before it in sight
      const top = stop ? stop.offsetTop - stop.offsetHeight : 0;
      list.scrollTop(value === undefined ? Math.max(NIGHT, top) : top);
    },
  };
}

const minutesOf = (option: HTMLElement): Minutes => Number(option.dataset.minutes);

/** Where a key leads, past the times that can't be chosen. */
function neighbour(list: JQuery, from: HTMLElement, key: string): HTMLElement | undefined {
  if (key === 'Home' || key === 'End') return list.find(FREE).get(key === 'Home' ? 0 : -1);
  const all = list.children().toArray();
  // Large text leaves room for fewer in a line.
  const columns = all.filter((option) => option.offsetTop === all[0].offsetTop).length;
  const step = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }[key];
  if (!step) return undefined;
  for (let place = all.indexOf(from) + step; all[place]; place += step) if (all[place].matches(FREE)) return all[place];
  return from;
}
