import { getText } from '../../../library/core/get-text';
import { press } from '../../../library/ui/elements/as-button';
import { updateReach } from '../../../library/ui/in-front';
import { keepPageInFront } from '../../../library/ui/modal/backdrop';
import {
  isClosed,
  openDialogs,
  removeOverlays,
  returningDialogs,
  uncoverDialog,
} from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { withData } from '../../../pure/selectors';
import { BLOCK, withKey } from '../../forms/blocks';
import type { Values } from '../../forms/definition';
import type { Form } from '../../forms/form';
import { isWaiting } from '../../records/write';
import type { TableColumn } from '../definition';
import type { Renderer } from '.';
import { drawRowButtons } from './row-buttons';

const EDITABLE = '> .kesto-qable-row > .kesto-qable-entry > [data-editable="1"]';
/** The form's own code and its fields have this long to set themselves up. */
const BEFORE_SAVE = 500;
const WHILE_SAVING = 100;
/** Dialogs stay hidden with it, whatever closes above them. */
const UNSEEN = '[data-closed-manually="1"]';

/** By type: the columns that a cell's form needs, where that isn't the cell's alone. */
export const FORM_MODS: Record<string, (key: string, column: TableColumn) => string[]> = {
  croppie: (key, column) => [key, column.croppie_upload_original_file].filter(Boolean),
};

/** By type: what is done with a cell's form once it is open. */
export const FORM_EDITS: Record<string, (key: string, form: Form) => void> = { boolean: flip };

/** A click on a value opens the table's form for that one column. The save changes the row, and its cells follow. */
export function listenForEdits(table: Renderer): void {
  table.container.on('keydown', EDITABLE, press).on('click', EDITABLE, ({ currentTarget: value, target }) => {
    if (value.querySelector('code[data-prevent="1"]')) return;
    // A link or a file in the cell has opened already.
    if ($(target).closest('a, [role="button"]', value).length) return;
    edit(table, value.dataset.key, value.closest('.kesto-qable-row').dataset.id);
  });
}

function edit(table: Renderer, key: string, id: string): void {
  const column = own(table.head_structure, key);
  if (!column || !isOn(column.edit) || !table.ORM) return;
  const { onEditCustomCallback, offlineCapability, use_v4 } = table.args;
  const title = getText(column.label, true) || label(`insert_${key}`);
  const columns = own(table.form_mods, column.type ?? '')?.(key, column) ?? [key];
  const work = own(table.form_edits, column.type ?? '');
  if (work && isFlipping(key, id)) return; // the second half of a double click
  const saved = (reply: unknown, values: Values): void => {
    drawRowButtons(table, id);
    if (table.onEdit) table.onEdit(reply, values);
  };

  vrel.orm.new(table.ORM, true, id, title, columns, work && ((form: Form) => work(key, form)), saved, {
    isUnseen: !!work,
    ...(onEditCustomCallback && { customCallback: (values, form) => onEditCustomCallback(id, values, form) }),
    autoload_localCache: true,
    no_top_buttons: true,
    form_settings: { [key]: { hide: 0 } },
    formWidth: '100%',
    offlineCapability,
    use_v4: isOn(use_v4),
  });
}

const isFlipping = (key: string, id: string): boolean =>
  openDialogs()
    .filter(UNSEEN + withData('orm-id', id))
    .find(BLOCK + withKey(key)).length > 0;

/** A switch flips with one click, through a form that nobody sees unless the save is refused. */
function flip(key: string, form: Form): void {
  const dialog = form.popup;
  const knob = dialog?.find(`${BLOCK}${withKey(key)} [role="switch"] > i`);
  if (!dialog || !knob?.length) return;
  const isOpen = (): boolean => openDialogs().is(dialog);

  // People go on meanwhile, and may click the next switch at once.
  dialog.attr({ 'aria-hidden': 'true', 'data-closed-manually': 1, 'data-at-work': 1 });
  const below = returningDialogs().last();
  if (below.length) uncoverDialog(below.removeClass('vrel-animate-out-left'));
  else {
    removeOverlays();
    updateReach();
    keepPageInFront();
  }
  knob.trigger('click');
  setTimeout(() => {
    setTimeout(showIfRefused); // also after a save that throws
    dialog.removeAttr('data-at-work'); // whoever takes the value may close it
    if (isOpen()) dialog.find('.createInsert').first().trigger('click');
    else if (!isClosed(dialog)) form.callback(); // whoever has cleared the page of dialogs didn't take the switch back
  }, BEFORE_SAVE);

  function showIfRefused(): void {
    if (!dialog || !isOpen()) return;
    if (isWaiting(form) || loader.isShown()) setTimeout(showIfRefused, WHILE_SAVING);
    else {
      dialog.removeAttr('data-closed-manually');
      if (returningDialogs().last().is(dialog)) uncoverDialog(dialog);
    }
  }
}
