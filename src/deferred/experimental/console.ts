import { div, newElement } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { modal } from '../../library/ui/modal';
import { escapeHtml } from '../../pure/escape-html';

const DEPTH = 5;

/** A phone has no console to look at. */
export function redirectConsole(): void {
  console.log = show;
  console.warn = show;
}

let isShowing = false;

function show(...values: unknown[]): void {
  // What is logged while a line is drawn would ask for the next one, without end.
  if (isShowing) return;
  isShowing = true;
  vrel.try(() => {
    const open = $('.vrelModal[data-console-log]:not([data-success]) .console-log-wrapper');
    const wrapper = open.length ? open : openConsole();
    wrapper.append(div('b-bottom', [icon('ion-bookmark'), values.map((value) => drawValue(value))]));
    wrapper.scrollTop(wrapper[0].scrollHeight);
  }, console.error);
  isShowing = false;
}

function openConsole(): JQuery {
  const wrapper = div('kesto-block console-log-wrapper');
  modal.new('Console Log', wrapper, true).attr('data-console-log', 1);
  return wrapper;
}

/** A row for each member. `around` holds the objects that the value lies in: it may be one of them. */
export function drawValue(value: unknown, around: unknown[] = []): JQuery {
  const isText = typeof value !== 'object' || !value || value instanceof Error;
  if (isText) return newElement('span', escapeHtml(String(value)));
  if (around.length >= DEPTH || around.includes(value)) return newElement('span', '…');
  const isList = Array.isArray(value);
  const rows = Object.entries(value).map(([key, member]) =>
    div('monaco', [
      div(isList ? 'error-blue' : 'error-magenta', escapeHtml(isList ? `[${key}]` : key)),
      div(isList ? 'error-new-blue' : 'error-orange', drawValue(member, [...around, value])),
    ]),
  );
  return div('', rows);
}
