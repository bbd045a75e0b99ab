import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { plainText } from '../../../pure/plain-text';
import type { Column, Values } from '../../forms/definition';
import type { Structure } from '../definition';
import type { Loader } from '../loader';
import type { Renderer } from '../renderer';
import { fitWidth } from '../renderer/fit-width';

/** Twelfths, beside the button. */
const FEW = 8;

interface Pick {
  id: string;
  markup: string;
}

/** A filter whose value is a row of another table, which its button opens in a dialog. */
export function pickerButton(paged: Loader, key: string, filter: Column, apply: () => void): JQuery {
  const button = btn('w-100 text-left button-small', '', () =>
    openPicker(filter, (pick) => {
      show(pick);
      apply();
    }),
  );
  const show = (pick?: Pick): void => {
    if (pick) paged.qable_in_qable_filters[key] = pick.markup;
    else delete paged.qable_in_qable_filters[key];
    button.toggleClass('button-no-bg', !!pick).toggleClass('button-border', !pick);
    button.attr('data-value', pick?.id ?? null).html(icon('ion-chevron-down'));
    const words = newElement('span', pick?.markup ?? label('all')).appendTo(button);
    button.attr('aria-label', [getText(filter.label, true), words.text()].filter(Boolean).join(': '));
  };
  const id = own(paged.filters, key);
  show(isUnset(id) ? undefined : { id, markup: own(paged.qable_in_qable_filters, key) ?? label('click_to_restore') });
  return button.attr('aria-haspopup', 'dialog').on('clear-pick', () => show());
}

/** Owners clear a picker with the event "reset" on its block. */
export function bindReset(block: JQuery): void {
  block.attr('data-reset-binded', 1).on('reset', () => void block.find('.kesto-btn').triggerHandler('clear-pick'));
}

function openPicker(filter: Column, picked: (pick?: Pick) => void): void {
  const end = (pick?: Pick): void => {
    modal.close(dialog, true);
    picked(pick);
  };
  const container = div('block w-100');
  const reset = btn('button-white', label('reset'), () => end());
  const dialog = modal.new(getText(filter.label, true), container, true, [reset], null, { width: 800 });
  const choose = (id: string, _row: JQuery, _button: JQuery, _redraw: unknown, values: Values): void =>
    end({ id, markup: describe(filter, values, nested.table.head_structure) });
  const nested: Loader = new vrel.qable.lazy({
    container,
    id: filter.ORM,
    RFT: true,
    search: true,
    no_statistics: true,
    no_edit: true,
    card_style: filter.card_style || false,
    shrink: true,
    callback: () => giveRoom(dialog, nested.table),
    buttons_size: 0,
    buttons: { select: { class: 'button-white', label: label('choose'), icon: icons.next, click: choose } },
  });
}

/** Most tables to choose from have few columns. The others get the whole width. */
function giveRoom(dialog: JQuery, table: Renderer): void {
  const taken = table.head_final.reduce((sum, key) => sum + table.getSize(key, true), 0);
  if (taken <= FEW) return;
  dialog.css('--width', '100%');
  fitWidth(table);
}

function describe({ output }: Column, values: Values, structure: Structure): string {
  const lines = Object.values<string>(output || []).map((key) => {
    const value = own(values, key) ?? '';
    return escapeHtml(isOn(own(structure, key)?.localize) ? plainText(locale(value)) : value);
  });
  return lines.length ? lines.join('<br>') : label('click_to_restore');
}
