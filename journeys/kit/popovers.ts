/**
 * Shows panels, menus and hints that open beside an element. Most buttons pass themselves as the
 * anchor, so the handlers refer to the constant that is being assigned; that works because they
 * run only on a click.
 */
const { btn, div, helperSymbol, icon } = vrel.ele;
const { popover, rightClick } = vrel.plugins;

const HOSTILE = '<img src=x onerror=alert(1)> {{7*7}}';

/**
 * A function, because an element can stand in only one place: each call makes new buttons. The
 * Menu button calls it at every click, while `bindMenu` receives the function itself.
 */
const entries = () => [
  { type: 'title' as const, title: 'Comment' },
  btn('', `${icon(vrel.icons.edit)} Edit`),
  { type: 'menu' as const, el: btn('', 'Move to'), btns: [btn('', 'Kitchen'), btn('', 'Bar')] },
  btn('error-red', `${icon(vrel.icons.delete)} Delete`),
];

export const popovers = (): JQuery[] => {
  const sides = (['top', 'right', 'bottom', 'left'] as const).map((side) => {
    const button = btn('button-white', side, () =>
      popover.container(button, side, `<b>A panel</b><br>on the ${side}, which stays until it is closed.`),
    );
    return button;
  });
  // Unlike the side panels, this one has no close button and is set to remove itself.
  const notice = btn('button-green', 'Notice', () =>
    popover.container(notice, 'bottom', 'Added', '', 0, 'alert-danger', { no_close_button: true, auto_destroy: true }),
  );
  const menu = btn('button-white', 'Menu', (event) => rightClick.openMenu(menu, entries(), event, true));
  const question = btn('button-white', 'Delete?', (event) =>
    rightClick.templates.are_you_sure(question, event, () => vrel.toast.new('Deleted')),
  );
  const corner = div('p-20 button-grey b-radius-10', 'Right click here');
  rightClick.bindMenu(corner, entries, true);
  return [
    ...sides,
    notice,
    menu,
    question,
    corner,
    btn('button-white', 'With a hint', null, { tt: 'What this <b>button</b> does', 'tt-pos': 'bottom' }),
    div('', 'A hint with a script in it', { tt: HOSTILE, id: 'hostile' }),
    div('', ['Field ', helperSymbol('<h3>Field</h3>Explains it, in as many words as it takes. <a href="#">More</a>')]),
  ];
};
