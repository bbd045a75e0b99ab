/**
 * Shows the form controls: plain fields, selects, checks, a search over boxes, a checklist and
 * number keyboards. Each export builds new elements and returns them in columns. Controls that
 * belong together are linked by the element itself, a selector or a shared name, so their place in
 * the markup matters.
 */
const {
  box,
  checkbox,
  checklist,
  div,
  input,
  label: formBlock,
  location,
  numberKeyboard,
  search,
  select,
  textarea,
} = vrel.ele;

const column = (...content: JQuery[]): JQuery => div('kit-column', content);
/**
 * Gives the control its title twice, as the visible block and as aria-label, so it has a name even
 * if the block isn't tied to it. append returns the block, not the control.
 */
const field = (title: string, control: JQuery): JQuery =>
  formBlock('100%', title).append(control.attr('aria-label', title));

/**
 * The last dish looks like markup and is the one selected below, so its name is visible without
 * opening the list.
 */
const DISHES = { soup: 'Fish soup', burger: 'Harbour burger', code: '<b>{{7*7}}</b>' };

/**
 * The two radio inputs share the name "size", so choosing one clears the other.
 */
export const fields = (): JQuery[] => [
  column(
    field('Guest', input('guest', 'text', 'Mira Keller')),
    field('E-mail', input('email', 'email', 'mira.keller@example', { 'aria-invalid': true })),
    field('Password', input('password', 'password', '', { placeholder: 'Your password' })),
    field('Closed', input('closed', 'text', 'Can’t be changed', { disabled: true })),
  ),
  column(
    select('country', 'countries', 'Country', '100%', { empty: true, selected: 'CH' }),
    select('dish', DISHES, 'Dish', '100%', { selected: 'code' }),
    field(
      'Comment',
      textarea('comment', 'The soup was lovely, the wait was long.', () => {}, false, true, true),
    ),
    location('place'),
  ),
  column(
    checkbox('kit-news', 'Send me news', true),
    checkbox('kit-terms', 'I have read the terms, all of them, from the first to the very last word'),
    div('', [
      input('size', 'radio', 'small', { 'aria-label': 'Small' }),
      ' ',
      input('size', 'radio', 'large', { checked: true, 'aria-label': 'Large' }),
    ]),
  ),
];

export const searchAndCheck = (): JQuery[] => {
  const list = checklist({}, true);
  // Tuesday alone starts unchecked, so the list shows both states.
  for (const name of ['Monday', 'Tuesday', 'Wednesday']) list.new(name, name, name !== 'Tuesday');
  const found = div(
    '',
    ['Fish soup', 'Harbour burger', 'Lemonade'].map((name) => box('ion-fork', name, '', () => {})),
  );
  // The search goes in front of the boxes, as their sibling. The keyboard test finds both by that
  // order, and typing "lemon" there leaves "Lemonade" as the first visible box.
  return [column(found.prepend(search(null, '.kesto-ele-box'))), column(list.container)];
};

export const keyboard = (): JQuery[] => {
  // The inputs exist before the keyboards, since each keyboard is handed the one it writes to.
  const [table, price] = [input('table', 'text'), input('price', 'text')];
  return [
    column(table, numberKeyboard(table, { trash: false, emptyAfterNine: true })),
    column(price, numberKeyboard(price, { price: true, minus: true })),
  ];
};
