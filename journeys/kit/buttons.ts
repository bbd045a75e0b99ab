/**
 * Lays out the app's buttons side by side: common words, colour classes, sizes, a disabled one,
 * links, squared ones and a closing icon.
 */
const { btn, link, btn_squared, closeIcon, div, icon } = vrel.ele;

const COMMON = ['add', 'save', 'edit', 'continue', 'delete', 'cancel', 'create', 'close'];
/**
 * Each name serves as both class and text, so a button tells which class it shows.
 */
const CLASSES = [
  'button-green',
  'button-blue',
  'button-red',
  'button-yellow',
  'button-dark',
  'button-grey',
  'button-white',
];

/**
 * A function, so that each call builds elements of its own.
 */
export const buttons = (): JQuery[] => [
  ...COMMON.map((word) => btn('', word)),
  ...CLASSES.map((name) => btn(name, name)),
  btn('button-green button-bigger w-100', `Order ${icon(vrel.icons.confirm)}`),
  btn('button-small button-white', 'Small'),
  btn('button-green disabled', 'Switched off'),

  link('', 'A link'),
  div('w-100', [
    btn_squared(3, 6, 'button-green', 'ion-ios-paper', 'Orders', '4 new'),
    btn_squared(3, 6, 'button-grey', 'ion-ios-bell', 'Messages'),
    btn_squared(3, 6, 'button-dark', '', 'Tables', '', null, { button_text: '12' }),
  ]),
  div('pos-relative button-grey p-20 b-radius-10', ['A box that closes&emsp;', closeIcon(() => {})]),
];
