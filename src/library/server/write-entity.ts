import { isSafeName } from '../../pure/deep-merge';
import { createDeepObject } from '../../pure/deep-object';
import { parseJson } from '../../pure/json';

type Bag = Record<string, any>;

/**
 * Puts one member of a reply into a page global, or into a table inside it. Rows that are there already stay the same
 * objects, for whoever shows them; what the reply no longer holds goes.
 */
export function writeEntity(reply: Bag, scope: string, entity: string | undefined, member: string): void {
  const target = createDeepObject(window, entity ? [scope, entity] : [scope]);
  const source: Bag = parseJson(reply[member]);

  for (const [key, value] of Object.entries(source)) {
    if (!isSafeName(key)) continue;
    if (isObject(target[key]) && isObject(value)) Object.assign(target[key], value);
    else target[key] = value;
  }
  for (const key of Object.keys(target)) if (!source[key]) delete target[key];
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;
