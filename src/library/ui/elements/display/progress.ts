import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';

export interface Progress {
  /** May be foreign text. */
  percent: number | string;
  /** Of the bar itself. */
  classes?: string | Unset;
  centred?: unknown;
  thin?: unknown;
  coloured?: unknown;
  /** Much is bad: a quota that runs full. */
  reversedColours?: unknown;
}

/** The markup of a progress bar, for table cells and other joined texts. */
export function progressMarkup({ percent, classes, centred, thin, coloured, reversedColours }: Progress): string {
  const colour = isOn(coloured) ? colourOf(Number(percent), isOn(reversedColours)) : '';
  const frame = [
    'progress kesto-ele-progressbar bg-f3',
    isOn(centred) && 'block mobile-centered',
    isOn(thin) && 'thin',
  ].filter(Boolean);
  const bar = ['progress-bar', classes, colour].filter(Boolean);
  const shown = escapeHtml(percent);
  return `<div class="${frame.join(' ')}"><div class="${bar.join(' ')}" role="progressbar" aria-valuenow="${shown}" aria-valuemin="0" aria-valuemax="100" style="width:${Math.min(Number(percent), 100)}%"><span>${shown}%</span></div></div>`;
}

function colourOf(percent: number, reversed: boolean): string {
  if (percent < 25) return reversed ? 'alert-kesto-2' : 'button-red';
  if (percent < 50) return reversed ? 'alert-kesto-2' : 'button-yellow';
  if (percent < 75) return 'button-new-blue';
  if (percent <= 99) return reversed ? 'button-yellow' : 'button-stripe';
  if (percent > 99) return reversed ? 'button-red' : 'alert-kesto-2';
  return ''; // no number
}

/** Runs by itself, where nobody knows how far a short task is. */
export function progressBarAuto(): JQuery {
  const element = $(progressMarkup({ percent: 0, centred: true, coloured: true }));
  const bar = element.children();
  const goTo = (percent: number, from: string, to: string): void => {
    bar.removeClass(from).addClass(to).css('width', `${percent}%`).attr('aria-valuenow', percent);
    bar.children().text(`${percent}%`);
  };
  setTimeout(() => goTo(50, 'button-red', 'button-blue'), 1000);
  setTimeout(() => goTo(100, 'button-blue', 'button-green'), 2000);
  return element;
}
