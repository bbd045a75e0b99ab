import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import type { TopButton } from '../definition';
import { lacksRole } from '../renderer/row-buttons';
import type { Loader } from '.';

/** What stands above the filters. Each part goes to the top. */

export function addButtons({ args: { id, top_buttons, checkable_buttons }, table, frame }: Loader): void {
  if (!top_buttons && !checkable_buttons) return;
  const draw = (buttons: TopButton[] | undefined, drawOne: (button: TopButton) => JQuery): JQuery[] =>
    eachListed(
      buttons,
      `the buttons above ${id}`,
      (button) => (!button.condition || isOn(button.condition())) && drawOne(button),
    );
  const forTicked = draw(checkable_buttons, (button) => checkableButton(button, () => table.getChecked()));
  frame.prepend(div('kesto-qable-top-buttons', [draw(top_buttons, topButton), forTicked]));
}

function topButton(given: TopButton): JQuery {
  const classes = [
    !isOn(given.no_tab_button) && 'button-tab',
    given.mod,
    given.class,
    lacksRole(given.roles) && 'disabled',
  ];
  const button = createButton(given, classes.filter(Boolean).join(' '), (event) => given.click?.(button, event));
  return button;
}

/** The renderer gives it its class while rows are ticked. */
function checkableButton(given: TopButton, ticked: () => string[]): JQuery {
  const classes = `button-tab checkable disabled button-grey ${given.mod || ''}`;
  return createButton(given, classes, () => given.click?.(ticked())).attr('data-checkable-class', given.class || null);
}

const createButton = ({ title, style, id }: TopButton, classes: string, click: Parameters<typeof btn>[2]): JQuery =>
  btn(`button-bigger ${classes}`, title, click, { style: style || null, 'data-id': id || null });

export function addTitles({ args: { title, subtitle }, frame }: Loader): void {
  const words = getText(subtitle, true, true);
  if (words) frame.prepend(div('kesto-qable-subtitle', words));
  if (title) frame.prepend(div('kesto-qable-title', getText(title), { role: 'heading', 'aria-level': 2 }));
}
