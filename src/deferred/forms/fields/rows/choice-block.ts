import { getText } from '../../../../library/core/get-text';
import { div, newElement } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import { runHook } from '../../../expressions/hook-code';
import { popover } from '../../../ui/popover';
import { blocksIn, labelOf } from '../../blocks';
import type { Columns, Values } from '../../definition';
import type { Form } from '../../form';
import { drawInside } from '../nesting';
import { choiceTitle, type KeyedChoice } from './choices';

/** Draws the columns of a leaf at the end of a row, with the values of the stored row if there is one. */
export function addChoiceBlock(form: Form, entry: JQuery, leaf: KeyedChoice, stored: Values | null): JQuery {
  const [, choice] = leaf;
  const block = div('rules pos-relative', '', { 'data-and': label('and') }).appendTo(entry);
  block.toggleClass('is-auto-sized', isOn(choice.auto_size));
  if (choice.helper && !isOn(choice.hide_helper))
    block.append(explanation(leaf, form.helpers.getOption(entry, 'helper_width')));

  const columns: Columns = Object.fromEntries(
    Object.entries(choice.data ?? {}).map(([key, column]) => [key, { ...column, new: true, edit: true }]),
  );
  drawInside(form, block.data('columns', columns), columns, stored, true);
  const [first] = blocksIn(block);
  block.toggleClass('starts-with-label', block.children().length === 1 && !!first && !!labelOf(first));

  try {
    for (const [key, column] of Object.entries(columns))
      if (column.onClick) runHook(column.onClick, { form, entry, block, key, column });
  } catch (error) {
    console.warn('A hook of a row fails.', error);
  }
  return block;
}

function explanation(leaf: KeyedChoice, width?: string | number): JQuery {
  const text: string = getText(leaf[1].helper, true);
  const element = div('rules-explanation', [newElement('strong', choiceTitle(leaf)), '<br>', text]);
  if (width && width !== '100%') element.css({ width: asLength(width), height: 80 });
  return popover.tip(element, 'bottom', text);
}
