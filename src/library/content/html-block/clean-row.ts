import type { Unset } from '../../../pure/nothing';
import { getText } from '../../core/get-text';
import { asButton } from '../../ui/elements/as-button';

export type RowFn = (row: JQuery) => void;

/** Rows with this mark keep what the designer left in them. */
export const UNTOUCHED = 'Z';

/** What the designer's editor leaves in the markup. */
export const LEFT_ATTRIBUTES = [
  'data-designer-disabled-styles',
  'data-resizable-disabled',
  'data-auto-designer',
  'data-new',
  'data-condition',
  'tabindex',
  'pending-drop',
  'data-workflow-type',
];
const ATTRIBUTES = [...LEFT_ATTRIBUTES, 'style', 'title', 'data-tt', 'data-flag'].join(' ');
export const LEFT_CLASSES = [
  'vrel-design-draggable',
  'ui-draggable',
  'ui-draggable-handle',
  'vrel-design-resizable',
  'ui-resizable',
  'vrel-design-rotatable',
  'vrel-design-radiusable',
];
export const LEFT_HANDLES = [
  '.ui-draggable-kesto-handle',
  '.ui-resizable-handle',
  '.ui-rotatable-handle',
  '.ui-radiusable-handle',
  '.kesto-htmlgen-flag',
  '.kesto-htmlgen-hover-flag',
  '.kesto-htmlgen-content-clicker',
  '.kesto-designer-menu-handle',
  '.kesto-designer-px',
  '.kesto-designer-pos',
].join();

/** Makes a row of a designed block ready for guests. */
export function cleanRow(row: JQuery, everyRowFn?: RowFn | Unset): void {
  if (row.attr('data-creator') === UNTOUCHED) return;
  row.removeAttr(ATTRIBUTES).removeClass(LEFT_CLASSES).removeClass(ofHints);
  row.find(LEFT_HANDLES).remove();

  const text = row.children('kesto-htmlgen-ele[data-locale]').first();
  if (text.length) text.html(getText(text.attr('data-locale')));
  if (everyRowFn) everyRowFn(row);
  row.find('*').removeAttr(ATTRIBUTES);

  for (const figure of row.find('figure:not([data-binded])').get()) {
    const zoom = (): void => vrel.modal.templates.imgZoom($(figure).find('img').attr('src') ?? '');
    asButton($(figure)).attr('data-binded', 1).on('click', zoom);
  }
}

const ofHints = (_index: number, classes: string): string =>
  classes
    .split(/\s+/)
    .filter((name) => /^(popover|tooltip)/.test(name))
    .join(' ');
