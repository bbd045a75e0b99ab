import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { popover } from '../../ui/popover';
import { labelOf } from '../blocks';
import type { Lock } from '../definition';
import type { Form } from '../form';
import { hasAnyText } from '../values';

/** A locked field collects null: the record has no value of its own there. What was typed waits below the cover. */
export function addLock(form: Form, block: HTMLElement, root: JQuery): void {
  const column = form.current;
  const lock = readLock(form.args.onNull) ?? readLock(column.onNull);
  if (!lock) return;
  const [closed, open] = [lock.icon_null || 'kesto-icon-float-none', lock.icon_not_null || 'kesto-icon-default'];
  const meaning: string = getText(lock.label);
  const caption = labelOf(block);
  const spoken = [caption?.textContent, meaning].filter(Boolean).join(': ');
  const cover = createCover(caption, closed, meaning).attr('aria-pressed', 'true');

  const mark = newElement('i', '', `${open} f-20 unlocked kesto-icon onNull-label-icon error-grey pointer`);
  // An icon is cut to its shape, and so would be the ring of its focus.
  const button = asButton(newElement('span', mark, 'onNull-button', { 'aria-label': spoken, 'aria-pressed': 'false' }));
  button.prependTo(caption ?? root);
  popover.tip(button, 'bottom', [meaning, label('onNull_click_to_restore')].filter(Boolean).join('<br><br>'));

  const setLocked = (isLocked: boolean): void => {
    const hadFocus = block.contains(document.activeElement);
    popover.hide(isLocked ? button : cover);
    mark.removeClass(isLocked ? `${open} unlocked` : closed).addClass(isLocked ? closed : `${open} unlocked`);
    $(block)
      .toggleClass('onNull-active', isLocked)
      .toggleClass('keep-size', isLocked && isOn(column.onNullKeepSize));
    if (isLocked) cover.appendTo(block);
    else cover.detach();
    if (hadFocus) (isLocked ? cover : button)[0].focus();
  };
  button.add(cover).on('click', () => {
    const isLocked = mark.hasClass('unlocked');
    setLocked(isLocked);
    if (!isLocked) restore(form, column);
    form.helpers.changed(mark);
  });
  cover.one('mouseover', () => {
    popover.tip(cover, 'bottom', (typeof lock.hover === 'function' ? lock.hover() : lock.hover) || meaning, {}, 500);
    popover.show(cover);
  });
  if (!form.isEdit || countsAsNull(form.helpers.getVal(), lock, column.multilanguage)) setLocked(true);
}

/** Servers write a record that nobody has filled as an empty list. */
function readLock(given: unknown): Lock | undefined {
  const lock = parseJson(given);
  return given && !Array.isArray(lock) ? lock : undefined;
}

function createCover(caption: HTMLElement | undefined, iconClasses: string, meaning: string): JQuery {
  const name = div('onNull-label', caption?.innerHTML);
  name.find('.kesto-ele-helper-symbol').remove();
  const parts = [name, div('onNull-icon', icon(`kesto-icon ${iconClasses}`)), div('onNull-text', meaning)];
  return asButton(div('prevent bordered onNull animated fadeIn', parts));
}

function countsAsNull(value: unknown, lock: Lock, isMultilingual: unknown): boolean {
  if (value === null || value === undefined) return true;
  if (isOn(lock['0_is_null']) && (value === 0 || value === '0')) return true;
  return isOn(isMultilingual) && !hasAnyText(value);
}

/** An article that is a shortcut to another one starts from the value of that. */
function restore(form: Form, { col = '', localize }: Form['current']): void {
  const { edit_id: id } = form.args;
  const value = isUnset(id) ? '' : kesto_call_function('shortcuts', 'getFromOriginalArticle', { key: col, id });
  if (!isUnset(value)) form.form_setValue(col, isOn(localize) ? locale(value) : value);
}
