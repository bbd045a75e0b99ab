/*
 * Shows the date and time pickers on the page, in a dialog and in a popup. A picker is drawn into
 * holders made beforehand, and opening() returns a new options object for each one, so no two
 * share their options. Those behind buttons are built on each press.
 */
import type { PickerOptions } from '../../src/deferred/pickers/dates/options';

const { btn, div } = vrel.ele;
const { datepicker } = vrel.plugins;

const holders = (...wishes: unknown[]): JQuery => div('kit-column', datepicker.getHolders(...wishes));

/** A restaurant that is closed on Mondays. */
const opening = (): PickerOptions => ({ min_time: [11, 45], max_time: [22, 0], disable: [0] });

function reservation(): JQuery {
  const container = datepicker.date(true, '', opening(), holders(true, true, true));
  // Adds to a finished picker, so it comes after date().
  datepicker.nowBtn(container);
  return container;
}

function stay(): JQuery {
  const container = holders(true, 2);
  // Fills the container it is given; its result isn't used, so stay() returns that container.
  datepicker.from_until(true, '', {}, container);
  return container;
}

export const dates = (): JQuery[] => [
  reservation().attr('id', 'reservation'),
  stay(),
  div('kit-column kit-row', [
    btn('', 'Date in a dialog', () =>
      vrel.modal.new('Reserve a table', reservation(), true, [btn('button-green', 'Reserve')]),
    ),
    btn('', 'Time in a popup', () =>
      vrel.popup.classic('When?', datepicker.time(false, '', opening(), holders(false, 1)), true),
    ),
  ]),
  div('kit-row w-100', [
    datepicker.date(false, '', { ...opening(), show_always: true }, holders(true)),
    datepicker.time(
      false,
      '',
      { ...opening(), show_always: true, selected: '12:30', noLabel: true },
      holders(false, 1),
    ),
  ]),
];
