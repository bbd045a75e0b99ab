/**
 * Shows rows, folding sections, steps and panels for navigation, grouped into columns. The panels
 * open on a click, whereas the last element is the settings navigation standing in the page, built
 * from the same `SETTINGS` as the full-screen one.
 */
const { btn, containerWithNavigation, div, menu, nav, toggleNav, wizardNavigation } = vrel.ele;

const column = (...content: JQuery[]): JQuery => div('kit-column', content);

/**
 * Returns the folding section itself with its two lines appended, so callers can go on chaining
 * from it.
 */
const section = (icon: string, title: string, id: string): JQuery =>
  toggleNav(icon, title, '', '', false, id, true).append(div('p-10', 'Soups'), div('p-10', 'Salads'));

const STEPS = [
  { icon: 'ion-bag', title: 'Basket', click: () => {} },
  { icon: 'ion-location', title: 'Address' },
  { icon: 'ion-card', title: 'Payment' },
];

/**
 * The type is taken from the function's own first parameter, so the entries are checked against
 * what it accepts. The click handlers write only to the `place` they are given, which lets two
 * navigations share the list.
 */
const SETTINGS: Parameters<typeof containerWithNavigation>[0] = [
  { type: 'title', title: 'settings' },
  { type: 'entry', title: 'General', icon: 'ion-gear-a', active: true, click: (place) => place.append('General') },
  { type: 'entry', title: 'Languages', icon: 'kesto-icon-globe', click: (place) => place.append('Languages') },
  { icon: 'ion-person', title: 'Staff', thin: true, attributes: { 'data-clickable': 1 } },
];

/**
 * `end()` leads back from the clicked title to the whole Kitchen section; without it only the
 * title would be placed in the column. The `void` in the buttons' handlers drops the panel, so
 * they return nothing.
 */
export const navigation = (): JQuery[] => [
  column(
    nav('ion-locked', 'Change password', 'password'),
    nav('ion-log-out', 'Logout', 'logout'),
    nav('/app/media/image/harbour.png', 'A name that is much longer than its row can ever be', 'long', '', true),
  ),
  column(
    div('', [
      section('ion-fork', 'Kitchen', 'kitchen').find('> .title').trigger('click').end(),
      section('kesto-icon-bed', 'Rooms', 'rooms'),
    ]),
  ),
  column(
    wizardNavigation(STEPS, 1, null, null, null, 'Where shall we bring it?'),
    div('kit-row', [
      btn('button-white', 'Left panel', () => void menu.left(null, false, true).append(div('p-20', 'Left'))),
      btn('button-white', 'Full screen', () => void containerWithNavigation(SETTINGS, '', 3, false, true, true)),
      btn('button-white', 'Right panel', () => void menu.right(null, false, true, true).append(div('p-20', 'Right'))),
    ]),
  ),
  containerWithNavigation(SETTINGS, 'auto', 3),
];
