/*
 * Lets people add an entry of their own to a drop-down, through a small panel that opens from a
 * button beside it. What they type goes through `offer`, which leaves the list without duplicates,
 * and is then selected with a `change` event, so that the listeners of the list hear of it like
 * any other choice. Drawing the field uses `offer` too, for a stored value that the list lacks.
 */
import { btn } from '../../../../library/ui/elements/button';
import { input } from '../../../../library/ui/elements/controls/input';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { keepFocus } from '../../../../library/ui/focus';
import { icons } from '../../../../library/ui/icons/icons';
import { closePanel, openPanel } from '../../../ui/popover/panel';
import { whenRemoved } from '../../../ui/when-removed';
import { createOption } from './choices';

/** A drop-down with a button beside it, by which people add what it lacks. */
export function withOwnChoice(list: HTMLSelectElement): JQuery {
  const button = btn('alert-kesto-2 fleft no-box-shadow p-5 m-5', icon(icons.plus), () => askForChoice(button, list), {
    'aria-label': label('add'),
    'aria-haspopup': 'dialog',
  });
  const both = div('vrel-form-own-choice', [list, button]);
  // The panel isn't inside this element and wouldn't go with it.
  whenRemoved(both, () => closePanel(button));
  return both;
}

/** Adds an entry, and returns it, unless the list has one of that value. */
export function offer(list: HTMLSelectElement, value: string): HTMLOptionElement | undefined {
  if ([...list.options].some((entry) => entry.value === value)) return undefined;
  return list.appendChild(createOption(value, value));
}

function askForChoice(button: JQuery, list: HTMLSelectElement): void {
  const prompt = label('enter_your_own');
  const field = input('', 'text', '', { placeholder: prompt, 'aria-label': prompt, enterkeyhint: 'done' });
  const close = (): void => closePanel(button);
  const create = (): void => {
    const value = String(field.val()).trim();
    // Blank input leaves the panel open and the list as it was.
    if (!value) return;
    offer(list, value);
    close();
    // The entry must be in the list by now, as a drop-down can't take a value that it has no
    // option for.
    $(list).val(value).trigger('change');
  };

  const buttons = [btn('button-white', label('cancel'), close), btn('', 'create', create)];
  const panel = div('vrel-form-new-choice', [field, ...buttons], { role: 'dialog', 'aria-label': prompt });
  panel.on('keydown', (event) => {
    if (event.key === 'Escape') close();
    // Enter on one of the buttons keeps its usual effect.
    if (event.key !== 'Enter' || event.target !== field[0]) return;
    event.preventDefault(); // or it would press the button that gets the focus back
    create();
  });
  keepFocus(panel);
  const look = { minWidth: 320, no_close_button: true, overlay: true, fit_window: true };
  openPanel(button, { side: 'bottom', content: panel, ...look });
  field[0].focus({ preventScroll: true });
}
