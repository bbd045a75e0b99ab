import { storage } from '../../../library/core/storage';
import { isOn } from '../../../pure/flag';
import { moduleOf } from './helpers';

const EVERY = 60_000;

/** By module: the number of its last question, and of the newest one that was answered. */
const questions = new Map<string, { asked: number; answered: number }>();

/** Asks a module how much waits in it: now, and from now on every minute. That goes on while other pages are open. */
export function startCounter(key: string): void {
  globalThis.$StationDashboardGetters ??= {};
  if (!globalThis.$StationDashboardGetters[key]) setInterval(() => askCounter(key), EVERY);
  globalThis.$StationDashboardGetters[key] = true;
  askCounter(key);
}

export function askCounters(): void {
  for (const key of Object.keys(globalThis.$StationDashboardGetters ?? {})) askCounter(key);
}

function askCounter(key: string): void {
  const turns = questions.get(key) ?? { asked: 0, answered: 0 };
  questions.set(key, turns);
  const turn = ++turns.asked;
  const answered = (amount: number | string, reopens?: unknown): void => {
    if (turn < turns.answered) return;
    turns.answered = turn;
    count(key, amount || 0, isOn(reopens));
  };
  vrel.try(() => moduleOf(key)?.dashboardGetter?.(answered), console.error);
}

function count(key: string, amount: number | string, reopens: boolean): void {
  const button = buttonOf(key);
  if (lastSeen(key) !== Number(amount)) {
    button.addClass('new-amount');
    if (reopens && button.hasClass('active')) button.addClass('reclick').trigger('click');
  }
  showAmount(key, amount);
  remind(button);
}

/** The badge pulses for a while after each answer. Without an end, a station would draw 60 frames a second all day. */
function remind(button: JQuery): void {
  for (const pulse of button[0]?.getAnimations?.({ subtree: true }) ?? []) pulse.play();
}

/** The module's button in the top bar, while there is one. */
export const buttonOf = (key: unknown): JQuery =>
  $('.station-head-btn:not([data-spoken])').filter((_index, { dataset }) => dataset.key === String(key));

/** What the button shows; before its first answer, what it showed when it was pressed last. */
export function lastSeen(key: string): number {
  return Number(buttonOf(key).attr('data-real-amount') ?? storage.get(`dashboard-counter.${key}`)) || 0;
}

export function markSeen(key: string): void {
  const button = buttonOf(key).removeClass('new-amount');
  storage.set(`dashboard-counter.${key}`, button.attr('data-real-amount') ?? '');
}

export function showAmount(key: string, amount: number | string): void {
  buttonOf(key).attr({ 'data-amount': Number(amount) > 9 ? '9+' : amount, 'data-real-amount': amount });
}
