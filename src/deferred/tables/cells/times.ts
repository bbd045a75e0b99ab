import { icon } from '../../../library/ui/elements/icon';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOff, isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import type { Cell, CellType } from './cell';
import { asTyped, isNone } from './markup';

const CLOCK = icon('ion-clock displayNone');

export const datetime: CellType = (cell) => {
  if (isNone(cell.value)) return '';
  const moment = momentOf(cell.value);
  const shown = isMoment(moment) ? timeText(moment, cell) : asTyped(moment);
  const span = 'qable-datetime-span';
  const ago = isMoment(moment) ? agoOf(moment, span) : `<span class="${span}"></span>`;
  return `${notes(cell.value)}<strong class="qable-datetime-strong">${CLOCK} ${shown}</strong> ${ago}`;
};

/** Its field has a time only where the column asks for one. */
export const timestamp: CellType = (cell) => (isOn(cell.column.with_time) ? datetime(cell) : date(cell));

export const liveDatetime: CellType = ({ key, value }) => {
  if (isNone(value)) return '';
  const moment = momentOf(value);
  if (!isMoment(moment)) return asTyped(moment);
  const classes = 'qable-ago button-no-bg fw-600 text-italic w-100 error-grey';
  const ago = agoOf(moment, classes, key === 'pushDate' ? 5000 : undefined);
  return `${notes(value)}<strong class="block w-100">${dateAndTime(moment)}</strong> ${ago}`;
};

export const date: CellType = ({ value, column }) => {
  if (isNone(value)) return '';
  if (!isMoment(value)) return asTyped(value);
  if (isOff(column.qable_ago)) return dayOf(value);
  return `${dayOf(value)}<br>${agoOf(value, 'qable-ago')}`;
};

export const timeOfDay = partOfMoment((moment) => dateAndTime(moment).split(' ')[1]);
export const month = partOfMoment((moment) => dayOf(moment).split('.')[1]);
export const weekday = partOfMoment((moment) => Number(time.date.convert.fromDate.toWeekday(dayOf(moment))) + 1);

/** What is no number of seconds, like "12:30", stays as it is. */
export const clock = lengthOfTime((seconds) => time.seconds.convert.toClock(seconds));
export const duration = lengthOfTime((seconds) => time.seconds.convert.toDuration(seconds));
export const decimalHours = lengthOfTime((seconds) => time.seconds.convert.toDecimal(seconds));

function partOfMoment(write: (moment: number) => string | number): CellType {
  return ({ value }) => (isNone(value) ? '' : isMoment(value) ? write(value) : asTyped(value));
}

function lengthOfTime(write: (seconds: number) => string | number | undefined): CellType {
  return ({ value }) => (isUnset(value) || Number.isNaN(Number(value)) ? asTyped(value) : write(Number(value)));
}

/** Some servers send a record, with notes beside the moment. */
const momentOf = (value: any): any => (isRecord(value) ? value.date : value);

/** Anything else is a date that somebody has written out. */
const isMoment = (value: unknown): boolean => /^-?\d{1,12}$/.test(String(value));

function timeText(moment: number, { column, table }: Cell): string {
  if (table.isExporting && table.convertDatetimeToDate) return dayOf(moment);
  if (!isOn(column.qable_seconds)) return dateAndTime(moment);
  return time.output.default(time.timestamp.convert.fromUTC.toTimezone(moment), false, false, false, true);
}

const dateAndTime = (moment: number): string => time.output.date_and_time(moment, true, true);
const dayOf = (moment: number): string => time.output.date(moment, true, false, false, true);

function notes(value: unknown): string {
  const stored = `<a class="displayNone">${asTyped(momentOf(value))}</a>`;
  if (!isRecord(value)) return stored;
  const spans = Object.entries(value).map(([name, note]) => {
    if (name === 'date' || name === 'text') return '';
    const hint = escapeHtml(note);
    return `<span class="qable-time-note w-100 p-10 alert-info fw-600 fellipsis f-13" alt="${hint}" title="${hint}">${escapeHtml(clean(note))}</span>`;
  });
  return stored + spans.join('');
}

/** How long ago it was stays true while the cell is on the page. */
function agoOf(moment: number, classes: string, period = 60_000): string {
  renewEvery(period);
  return `<span class="${classes}" data-moment="${Number(moment)}" data-renew="${period}">${time.output.ago(moment)}</span>`;
}

const runningPeriods = new Set<number>();

/** One timer serves all cells, and ends with the last of them. */
function renewEvery(period: number): void {
  if (runningPeriods.has(period)) return;
  runningPeriods.add(period);
  const timer = setInterval(() => {
    const spans = document.querySelectorAll<HTMLElement>(`[data-moment][data-renew="${period}"]`);
    for (const span of spans) {
      const ago = time.output.ago(Number(span.dataset.moment));
      if (span.textContent !== ago) span.textContent = ago;
    }
    if (spans.length) return;
    clearInterval(timer);
    runningPeriods.delete(period);
  }, period);
}
