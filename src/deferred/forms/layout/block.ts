import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import { nameOfWhat } from '../../ui/name-of-what';
import { controlsOf, labelOf } from '../blocks';
import type { Column, Columns } from '../definition';
import { registerDependencies } from '../dependencies';
import type { Form } from '../form';
import { rememberColumns } from '../options';
import { rendererOf } from '../type-lookup';
import { addHelp, createLabel, labelText } from './label';
import { addLock } from './lock';

/**
 * Draws the block of `form.current` at the end of a container. One that fails is left out, like one of an unknown type:
 * its stored value stays, and the rest of the record can still be edited.
 */
export function addFieldBlock(form: Form, depth: number, container: JQuery, columns: Columns): void {
  const column = form.current;
  const block = document.createElement('div');
  rememberColumns(block, columns);
  container[0].append(block);
  try {
    setLook(form, block, column);
    setAttributes(form, block, depth);
    registerDependencies(form, block, column.col ?? '');
    fill(form, block, column);
  } catch (error) {
    console.error(`The field of the column ${column.col} fails, and is left out.`, error);
    $(block).remove();
  }
  column.block = null;
}

function setLook({ args, isMobile }: Form, block: HTMLElement, column: Column): void {
  const width = String(args.formWidth || column.formWidth || '');
  const classes = [
    'vrel-form-block',
    isOn(column.hide) && 'force-hide',
    [args.new_style, args.newStyle, column.new_style, column.newStyle].some(isOn) && 'new-style',
    isOn(column.collapse) && 'collapsable',
    isOn(column.center) && 'mobile-centered block',
    width && !width.includes('%') && 'fixed-width',
    column.classes,
  ];
  block.className = classes.filter(Boolean).join(' ');

  const styles = {
    width,
    height: column.formHeight,
    maxWidth: isMobile && column.mobileWidth,
    minHeight: column.type !== 'upload' && column.min_height,
    top: column.top,
    clear: isOn(column.center) || isOn(column.clear) ? 'both' : column.clear,
  };
  for (const [name, value] of Object.entries(styles)) if (value) block.style[name as 'width'] = asLength(value);
}

function setAttributes(form: Form, block: HTMLElement, depth: number): void {
  const { current, json_deepness, override_current_cols } = form;
  block.setAttribute('data-col', current.col ?? '');
  block.setAttribute('data-depth', String(depth || 1));
  block.setAttribute('data-type', current.type ?? '');
  if (isOn(current.required)) block.setAttribute('data-required', '1');
  if (json_deepness?.length) block.setAttribute('data-json-deepness', JSON.stringify(json_deepness));
  if (override_current_cols) block.setAttribute('data-override-cols', JSON.stringify(override_current_cols));
}

function fill(form: Form, block: HTMLElement, column: Form['current']): void {
  const root = $(addPictureColumn(form, block, column));
  const isRequired = isOn(column.required) && !isOn(form.args.disable_required);
  const caption = createLabel(form, labelText(form), isRequired);
  // A field without a label is still called something by screen readers.
  const name = (!column.label && isOn(column.noLabel) ? '' : caption.textContent?.trim()) || placeholderOf(column);
  if (!isOn(column.noLabel)) root[0].append(caption);
  if (isOn(column.collapse)) asButton($(caption)).attr('aria-expanded', 'false');
  addHelp(form, block, root, caption);

  column.block = root;
  addLock(form, block, root);
  const field = rendererOf(form, column.type)?.();
  if (field instanceof $) root[0].append(...(field as JQuery).get());
  else if (field instanceof Element) root[0].append(field);
  else if (field) root.append(field as string);
  nameControls(block, root[0], name, isRequired);

  const { style } = column;
  if (typeof style === 'function') vrel.try(() => style(root));
}

const placeholderOf = ({ placeholder }: Column): string => getText(placeholder, true);

/** Returns what takes label and field: the block itself, or the column beside its picture. */
function addPictureColumn({ isMobile }: Form, block: HTMLElement, column: Column): HTMLElement {
  const isBlank = column.name === 'disabled' || column.name === 'deleted' || column.icon === ' ';
  if (!isBlank && !column.icon && !column.img) return block;
  const classes = isMobile ? column.icon?.replace(/kesto-icon-big(ger)?\b/g, '') : column.icon;
  const picture = !isBlank && (column.icon ? icon(`${classes} f-20`) : img(column.img ?? ''));
  const root = div('col-md-9')[0];
  block.classList.add('has-icon');
  block.append(div('vrel-form-picture', picture)[0], root);
  return root;
}

/**
 * No type has to think of screen readers for its plain controls. One without any is a group of what it holds, as is one
 * whose choices have words of their own.
 */
function nameControls(block: HTMLElement, root: HTMLElement, name: string, isRequired: boolean): void {
  const controls = controlsOf(block);
  const isGroup = !controls.length || controls.some(isWordedChoice);
  if (isGroup) root.setAttribute('role', 'group');
  for (const named of isGroup ? [root, ...controls.filter((control) => !isWordedChoice(control))] : controls) {
    const own = named.getAttribute('aria-label') ?? '';
    // A file is chosen by the same words in each field.
    if (!own || (named as HTMLInputElement).type === 'file') nameOfWhat(named, name, own);
  }
  if (isRequired) for (const control of controls) control.setAttribute('aria-required', 'true');
}

function isWordedChoice(control: HTMLElement): boolean {
  const input = control as HTMLInputElement;
  return (input.type === 'radio' || input.type === 'checkbox') && !!input.labels?.length;
}

/** Opens a block that shows only its label, and closes the one beside it that was open. */
export function unfold(block: HTMLElement): void {
  for (const other of $(block).siblings('.collapsable').addBack()) {
    other.classList.toggle('collapse-disabled', other === block);
    labelOf(other)?.setAttribute('aria-expanded', String(other === block));
  }
}
