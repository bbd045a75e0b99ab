import { inFront } from '../../library/ui/in-front';
import { PICKED } from '../services/places';
import { BLOCK, blocksIn, controlsOf, HIDDEN_BY_DEPENDENCY } from './blocks';
import type { Form } from './form';
import { wholeForm } from './saving/save';

/** The dialog of a form, for people who have a keyboard. */

const OUT_OF_USE = ':disabled, [readonly]:not([role="combobox"]), [aria-disabled="true"], [tabindex="-1"]';
const UNSEEN = `.force-hide, .${HIDDEN_BY_DEPENDENCY}, [data-type="hidden"], [data-type="delete"]`;
/** Where Enter doesn't choose from a list. */
const LINE = `.vrel-form-line > input:not([type="search"], [${PICKED}])`;

/** On a phone a field that has the focus would cover its form with keys. */
export const canTypeAtOnce = (): boolean => !!window.matchMedia?.('(hover: hover)').matches;

/** Whoever opens a form for something new, or for one value, can type at once. */
export function focusFirstField(form: Form): void {
  if (!canTypeAtOnce() || (form.isEdit && wholeForm(form).length > 1)) return;
  // The owner may still add to the form, or focus a part of it.
  queueMicrotask(() => {
    const dialog = form.popup?.[0];
    if (!dialog || inFront() !== dialog || !(document.activeElement ?? dialog).contains(dialog)) return;
    const isUsable = (control: HTMLElement): boolean => !control.matches(OUT_OF_USE) && $(control).is(':visible');
    const field = blocksIn(dialog).flatMap(controlsOf).find(isUsable);
    field?.focus({ preventScroll: true });
    if (field instanceof HTMLInputElement) field.select(); // as the tabulator does
    if (field instanceof HTMLTextAreaElement) field.setSelectionRange(field.textLength, field.textLength);
  });
}

/** Enter saves where one line is all there is to fill in, unless the form's owner saves at this press too. */
export function saveByEnter(form: Form): void {
  form.save_container.on('keydown', LINE, (event) => {
    const { repeat, isComposing, timeStamp } = event.originalEvent as KeyboardEvent;
    if (event.key !== 'Enter' || repeat || isComposing || event.isDefaultPrevented()) return;
    const blocks = $(wholeForm(form)).find(BLOCK).addBack();
    if (blocks.not(UNSEEN).length > 1) return;
    event.preventDefault();
    const save = form.btns.find((button) => button.is('.createInsert:not(.disabled)'));
    // By then all others have heard the key.
    setTimeout(() => form.popup && form.savedAt < timeStamp && save?.trigger('click'));
  });
}
