/*
 * Shows the elements that display things: tiles, choices, messages, lists and progress, each in
 * its usual states and with awkward content. Every export is a function that builds new elements
 * and returns them for the caller to place. Two constants run through the samples: LONG tests the
 * layout, and HOSTILE tests that text stays text. kit.test.ts relies on several details here, such
 * as how often HOSTILE appears and which section starts open.
 */
import { escapeHtml } from '../../src/pure/escape-html';

const { alert, badge, box, boxElement, btn, collapsible, div, iconText, iconTitle, noResults } = vrel.ele;
const { progressBar, progressBarAuto, progressBox, row, square } = vrel.ele;

/**
 * If this ever became markup, the failing image would change the page's title, which kit.test.ts
 * reads.
 */
const HOSTILE = '<img src=x onerror="document.title=1"> {{7*7}}';
/**
 * One word without a space, so a line can't wrap in the usual place; at a width of 320 it would
 * push the page wider unless the element breaks or cuts it.
 */
const LONG = 'Donaudampfschifffahrtsgesellschaftskapitänsmütze';
/**
 * Fills the place of a press handler where a sample needs one but nothing should happen.
 */
const nothing = (): void => {};

const column = (...content: JQuery[]): JQuery => div('kit-column', content);

/**
 * box takes its text as markup, so the hostile text is escaped before it is passed in. Leaving
 * that out would create the image, and escaping twice would show the entities; either way the test
 * would miss one of its three matches.
 */
export const tiles = (): JQuery[] => [
  column(
    box('ion-card', 'Pay by card', 'Visa, Mastercard, Amex', nothing),
    box('kesto-icon-money', 'Pay in cash', '', nothing, false, false, { 'data-clickable': 1 }),
    box('ion-bag', 'Take away', 'Chosen', nothing).addClass('active'),
    box('ion-clock', LONG, escapeHtml(HOSTILE), nothing, false, false, { 'data-expandable': 1 }).addClass('expanded'),
    box('/app/media/image/harbour.png', 'Harbour Kitchen', 'With a picture', nothing, true),
  ),
  column(
    box('ion-grid', 'Thin', '', nothing, false, false, null, true),
    box('ion-grid', 'Thin and chosen', 'With a text', nothing, false, false, null, true).addClass('active'),
    box('ion-grid', 'Thin and sortable', '', nothing, false, false, null, true, true),
    boxElement('ion-ios-paper', 'Without a bold title', '', nothing),
    boxElement('', 'With a text as its icon', '12', nothing),
  ),
  column(
    iconText('ion-checkmark-circled', 'Your order is on its way', 'About 20 minutes'),
    iconText('ion-ios-circle-outline', 'Deutsch', '', nothing),
    iconTitle('kesto-icon-globe', 'Change language'),
    iconTitle('kesto-icon-plan', LONG),
  ),
];

/**
 * The trailing object holds the rarer options, which is why the positional arguments before it are
 * spelled out even when they are null, false or empty.
 */
export const choices = (): JQuery[] => [
  div('w-100 clearfix', [
    square('Restaurant', 'ion-fork', 3, '', nothing, null, false, true),
    square('Room service', 'kesto-icon-bed', 3, '', nothing, [badge('button-yellow', '2')]),
    square('Chosen', 'ion-coffee', 3, '', nothing, null, false, false, false, '', { checked: true }),
    square('Closed today', 'ion-wineglass', 3, '', nothing, null, false, false, false, '', { disabled: true }),
  ]),
  div('w-100 clearfix', [
    square('Pay at the table', 'ion-cash', 5, 'auto', nothing, null, false, false, false, '', {
      icon_left: true,
      click_on_container: true,
      text: 'Cash or card, before you leave',
      button: 'Continue',
    }),
    square(LONG, 'ion-card', 5, 'auto', nothing, null, false, false, false, '', {
      icon_left: true,
      text: 'Visa, Mastercard, Amex',
      button: 'Continue',
    }),
  ]),
];

/**
 * The alert gets its hostile text escaped by the caller, as it accepts markup, while getComment
 * gets it raw and has to escape it itself. The second comment also has an empty name.
 */
export const messages = (): JQuery[] => [
  column(
    alert('alert-info', 'The kitchen closes at 22:00.', 'ion-information-circled'),
    alert('alert-danger', 'This table is not known. Please try again.', 'ion-alert-circled', false, true),
    alert('alert-kesto-2', 'Saved'),
    alert('', `In the app’s colours: ${escapeHtml(HOSTILE)}`, 'ion-heart', true, true),
  ),
  column(
    div('kit-row', [
      badge('', 'No colour'),
      badge('button-green', 'Finished'),
      badge('button-blue', 'Running'),
      badge('button-red', 'Canceled'),
      badge('button-yellow', '4'),
      badge('', 'Window seat ×', nothing),
    ]),
    vrel.comments.getComment([
      ['Mira Keller', 'no onions', 0, 1],
      ['', HOSTILE, 0, 2],
    ]),
  ),
];

export const lists = (): JQuery[] => {
  // Open from the start. The keyboard test counts on this: with "How to find us" opened as well,
  // it expects two active sections.
  const open = collapsible('Opening hours', true);
  // collapsible returns two parts: the content goes into container, and ele is what the page
  // shows.
  open.container.append('Every day from 11:30 to 22:00');
  return [
    column(
      row('Breakfast menu', btn('button-white', 'edit')),
      row(`A long name that ends before its buttons, ${LONG}`, [
        btn('button-white', 'Up'),
        btn('button-white', 'Down'),
      ]),
      row('A line to press', '', '', nothing),
    ),
    column(open.ele, collapsible('How to find us').ele, noResults(nothing)),
  ];
};

/**
 * The bars run from 0 to 120, so the range includes an empty bar, a full one and a value beyond
 * 100. progressBar's result is wrapped in $() because column takes jQuery objects. The second box
 * has entries without prices and one without an amount either.
 */
export const progress = (): JQuery[] => [
  column(
    ...[0, 10, 40, 60, 80, 100, 120].map((percent) => $(progressBar(percent, '', false, false, true))),
    $(progressBar(35, '', false, true)),
    progressBarAuto(),
  ),
  div('kit-column clearfix', [
    progressBox({
      title: 'Sales today',
      icon: 'kesto-icon kesto-icon-chart',
      color: 'rgb(31,122,90)',
      size: 12,
      entries: [
        { title: 'Card', amount: 12, price: 340.5 },
        { title: 'Cash', amount: 3, price: 51 },
      ],
      with_progress: true,
      progress: 64,
    }),
    progressBox({
      title: 'Press to open',
      icon: 'ion-person-stalker',
      size: 12,
      expandable: true,
      no_prices: true,
      entries: [{ title: 'Guests', amount: 48 }, { title: 'No one waits' }, { title: 'Tables', amount: 11 }],
    }),
  ]),
];
