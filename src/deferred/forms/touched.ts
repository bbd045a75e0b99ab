import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';
import { hasOwn } from '../../pure/own';
import { blockOf, blocksIn, depthOf, isHidden, keyOf, type Place, typeOf } from './blocks';
import type { Form } from './form';
import { readDrawn } from './saving/collect';

/**
 * What a field reads isn't always what the record holds: a number keeps within its bounds, and a list within its
 * limit. So a field speaks for its column only once somebody has touched it.
 */

/** What the fields read that nobody has touched since they were drawn. */
const untouched = new WeakMap<Element, string>();
const hiddenAtFirst = new WeakSet<Element>();

/** To be called when the form of a stored record is drawn, before anybody can change it. */
export function noteDrawn(form: Form): void {
  // From the inside out: what a field with columns inside reads depends on whether those are touched.
  for (const block of allBlocks(form).reverse()) {
    if (isHidden(block)) hiddenAtFirst.add(block);
    if (!mayRead(form, block)) continue;
    try {
      untouched.set(block, asText(readDrawn(form, block)));
    } catch (error) {
      console.warn(`The column ${keyOf(block)} can't be read before it is saved.`, error);
    }
  }
}

/** To be called when the servers have what a form shows that stays open: what it hides from then on has gone. */
export function noteStored(form: Form): void {
  for (const block of allBlocks(form)) if (!isHidden(block)) hiddenAtFirst.delete(block);
}

const allBlocks = (form: Form): HTMLElement[] => [...blocksIn(form.container), ...blocksIn(form.$HIDDEN_CONTAINER)];

/** What a plug-in does to collect its value is its own: outside of the forms of records nobody asks before a save. */
const mayRead = ({ args, form_types }: Form, block: HTMLElement): boolean =>
  !!args.orm_name || depthOf(block) > 1 || hasOwn(form_types, typeOf(block));

/** Whether a dependency has hidden a block since. One that was never shown is as it is stored. */
export const hasGone = (block: Element): boolean => isHidden(block) && !hiddenAtFirst.has(block);

export function touch(place: Place): void {
  const block = blockOf(place);
  if (block) untouched.delete(block);
}

/** Types of plug-ins may change without a word: then the value tells. */
export function isTouched(place: Place, value: unknown): boolean {
  const block = blockOf(place);
  return !block || untouched.get(block) !== asText(value);
}

/** Whether a column stays as it is stored. Where the record holds nothing, people take what they see for stored. */
export const staysStored = (block: HTMLElement, value: unknown, stored: unknown): boolean =>
  !isTouched(block, value) && (!isUnset(stored) || saysNothing(value));

/** Numbers and records are stored as texts, too. */
export const isSameValue = (one: unknown, other: unknown): boolean => asText(one) === asText(other);

const asText = (value: unknown): string =>
  value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '');

function saysNothing(value: unknown): boolean {
  if (typeof value === 'object' || /^[[{]/.test(String(value)))
    return Object.values(parseJson(value)).every(saysNothing);
  return isUnset(value) || Number(value) === 0;
}
