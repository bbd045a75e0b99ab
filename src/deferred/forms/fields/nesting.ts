import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { hasOwn } from '../../../pure/own';
import { stepButtons } from '../../pickers/sorting';
import { nameOfWhat } from '../../ui/name-of-what';
import { popover } from '../../ui/popover';
import { atDepth, blockOf, blocksIn, childOf, depthOf, isHidden, keyOf } from '../blocks';
import type { Columns, Values } from '../definition';
import { testTogether } from '../dependencies';
import type { Form } from '../form';
import { clearErrorsAround } from '../saving/errors';
import { hasGone, staysStored } from '../touched';

/** What the fields with columns inside have in common. Those that repeat them do so in entries. */

/** Of the blocks that stand in a field's root, or in one of its entries. */
export const depthInside = (place: JQuery): number => depthOf(blockOf(place) as HTMLElement) + 1;

/** Draws columns at the end of an entry that stands in its field, with the values of a stored one if there is one. */
export function drawInside(form: Form, entry: JQuery, columns: Columns, stored: Values | null, isNew = false): void {
  const { json_deepness, override_current_cols, override_current_values, disableChangedTrigger } = form;
  const before = { json_deepness, override_current_cols, override_current_values, disableChangedTrigger };
  const wasNew = form.isNew;
  form.json_deepness = form.helpers.getJsonDeepness(entry);
  form.override_current_cols = columns;
  form.override_current_values = stored ?? {}; // the record may have columns of the same names
  form.disableChangedTrigger = true;
  form.isNew ||= isNew;
  try {
    form.steps.cols(columns, depthInside(entry), div('vrel-form-columns').appendTo(entry));
  } finally {
    Object.assign(form, before, { isNew: wasNew });
  }
}

/** Shows and hides the blocks in a place as their dependencies want it, after some have come or gone. */
export function settleDependencies(form: Form, place: JQuery): void {
  const dependents = blocksIn(place, '[data-has-dependencies]').map(keyOf);
  const sources = new Set(dependents.flatMap((key) => form.dependencyIndex.dependent[key]));
  testTogether(form, () => {
    for (const source of sources) form.helpers.checkDependencies(source);
  });
}

/**
 * The values of the columns in a place, for the text that replaces the stored one as a whole. So all stays that nobody
 * has touched, also what has no column here. But not in a copy that is meant for others, and leaves some types out.
 */
export function readInside(form: Form, place: JQuery, stored?: Values | null): Values {
  const depth = depthInside(place);
  const values = form.steps.collect_data(place, depth) ?? {};
  if (!stored || form.saving?.without) return values;
  const blocks = blocksIn(place, atDepth(depth));
  const inside = { ...stored };
  for (const block of blocks) if (hasGone(block)) delete inside[keyOf(block)];
  for (const block of blocks) {
    const key = keyOf(block);
    const isStored = hasOwn(stored, key);
    if (hasOwn(values, key))
      inside[key] = isStored && staysStored(block, values[key], stored[key]) ? stored[key] : values[key];
    // Or the text would change by itself as soon as the field is ready.
    else if (!isStored && !isHidden(block) && childOf(block, '.kesto-is-loading')) inside[key] = '';
  }
  return inside;
}

/** Takes a part out of its field, with all that was wrong in it, and then calls back. */
export function trashButton(form: Form, part: JQuery, classes: string, removed: () => void): JQuery {
  const remove = (): void => {
    for (const block of blocksIn(part)) clearErrorsAround(form, block);
    part.remove();
    dropSecondPress(); // the next entry comes to stand there
    removed();
  };
  const button = btn(`vrel-form-trash ${classes}`, icon(icons.trash), remove, { 'aria-label': label('delete') });
  return nameWhenReached(button, part);
}

/**
 * Shows that an entry can be dragged, and is a place to take hold of one that is all fields. A press, which gives it the
 * focus, shows the buttons for one step.
 */
export function grip(entry: JQuery): JQuery {
  const handle = popover.tip(div('vrel-form-grip', '', { tabindex: -1 }), 'right', label('is_sortable'));
  return handle.on('click', () => popover.hide(handle)).add(nameWhenReached(stepButtons(), entry));
}

const WORDED = 'select, textarea, input:not([type="hidden"], [type="checkbox"], [type="radio"], [type="file"])';

/** What a part is about stands in its first field, and may change at any time. */
function nameWhenReached(buttons: JQuery, part: JQuery): JQuery {
  for (const button of buttons.find('.kesto-btn').addBack('.kesto-btn')) {
    const word = button.getAttribute('aria-label') ?? '';
    $(button).on('focus', () => {
      const field = part.find<HTMLInputElement | HTMLSelectElement>(WORDED)[0];
      const what = field instanceof HTMLSelectElement ? field.selectedOptions[0]?.text : field?.value;
      button.setAttribute('aria-label', word);
      nameOfWhat(button, what ?? '', word);
    });
  }
  return buttons;
}
