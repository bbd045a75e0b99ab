import { openDialogs } from '../../library/ui/modal/stack';
import type { Unset } from '../../pure/nothing';
import { withData } from '../../pure/selectors';
import type { Form } from './form';

/** Each column that is drawn is one block, and the blocks are the form's state. This is how they are found. */

export const BLOCK = '.vrel-form-block';
export const HIDDEN_BY_DEPENDENCY = 'force-hide-by-dependency';

export type Place = JQuery<any> | Element | Unset;

/** The block that an element is, or stands in. */
export function blockOf(place: Place): HTMLElement | undefined {
  const element = place instanceof Element ? place : place && place[0];
  return (element && element.closest?.(BLOCK)) || undefined;
}

export const keyOf = (block: HTMLElement): string => block.getAttribute('data-col') ?? '';
export const typeOf = (block: HTMLElement): string => block.getAttribute('data-type') ?? '';
export const isHidden = (block: Element): boolean => block.classList.contains(HIDDEN_BY_DEPENDENCY);
export const depthOf = (block: HTMLElement): number => Number(block.getAttribute('data-depth'));

/** What holds label and field: beside an icon that is a column of the block. */
export function rootOf(block: HTMLElement): HTMLElement {
  return (block.classList.contains('has-icon') && childOf(block, '.col-md-9')) || block;
}

export const labelOf = (block: HTMLElement): HTMLElement | undefined => childOf(rootOf(block), '.vrel-form-label');

export function childOf(parent: Element, selector: string): HTMLElement | undefined {
  return [...parent.children].find((child) => child.matches(selector)) as HTMLElement | undefined;
}

const CONTROLS = 'input:not([type="hidden"]), select, textarea, [role="switch"]';

/** What people fill in, without the controls of blocks inside. */
export function controlsOf(block: HTMLElement): HTMLElement[] {
  return [...block.querySelectorAll<HTMLElement>(CONTROLS)].filter((control) => blockOf(control) === block);
}

/** The parts of a field, which a type of a plug-in may have put into an element of its own, without those of blocks inside. */
export const partsOf = (root: JQuery, selector: string): JQuery =>
  root.find(selector).filter((_place, part) => blockOf(part) === blockOf(root));

export function blocksIn(place: JQuery | Element | null, filter = ''): HTMLElement[] {
  const elements = place instanceof Element ? [place] : (place?.get() ?? []);
  return elements.flatMap((element) => [...element.querySelectorAll<HTMLElement>(BLOCK + filter)]);
}

export const withKey = (key: string): string => withData('col', key);
export const atDepth = (depth: number | string): string => `[data-depth="${depth}"]`;

/** The blocks of a column, wherever they stand at the moment. Repeated columns have several. */
export function findBlocks(form: Form, key: string): HTMLElement[] {
  return [...new Set(placesOf(form).flatMap((place) => blocksIn(place, withKey(key))))];
}

/** The block that speaks for a column: the last one in the first place that has any. */
export function findBlock(form: Form, key: string): HTMLElement | undefined {
  for (const place of placesOf(form)) {
    const block = blocksIn(place, withKey(key)).pop();
    if (block) return block;
  }
  return undefined;
}

/** Fields that repeat their columns do so in these. */
const ENTRY = '.values-block, .rows-entry';

/** The block of a column as another block sees it: a field of a repeated entry looks into its own entry first. */
export function findBlockNear(form: Form, block: HTMLElement, key: string): HTMLElement | undefined {
  const candidates = findBlocks(form, key).reverse();
  return (
    candidates.find((other) => other.closest(ENTRY)?.contains(block)) ??
    candidates.find((other) => !other.closest(ENTRY))
  );
}

/** The container, the tabs that wait, and then all around them, such as the dialog's footer. */
function placesOf(form: Form): (JQuery | null)[] {
  return [...new Set([form.container, form.$HIDDEN_CONTAINER, form.popup ?? form.save_container])];
}

/** The other forms that are open in dialogs, the topmost first. */
export function otherForms(form: Form): Form[] {
  const forms = openDialogs()
    .get()
    .map((dialog): Form | undefined => $(dialog).data('form'));
  return forms.filter((other): other is Form => !!other && other !== form).reverse();
}
