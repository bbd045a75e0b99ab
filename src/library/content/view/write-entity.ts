import { isRecord, isSafeName } from '../../../pure/deep-merge';
import { createDeepObject } from '../../../pure/deep-object';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { styles } from '../colour-sheet';
import { del, set } from './observe';

type Bag = Record<string, any>;

/**
 * Puts one member of a server's reply into a page global, or into a table inside it. Rows that are there already stay
 * the same objects, because instances show them; what the reply lacks, or holds as nothing, goes.
 */
export function writeEntity(
  reply: Bag,
  givenScope?: string | Unset,
  entity?: string | Unset,
  member?: string | Unset,
): void {
  const scope = givenScope || 'localCache';
  const target = createDeepObject(window, entity ? [scope, entity] : [scope]);
  const given = (member && reply[member]) || (entity && reply[entity]);
  if (given) {
    const source: Bag = parseJson(given);
    merge(target, source);
    for (const key of Object.keys(target)) if (!source[key]) del(target, key);
  }
  if (scope === 'global_settings') vrel.try(() => styles());
}

function merge(target: Bag, source: Bag): void {
  for (const [key, value] of Object.entries(source)) {
    if (!isSafeName(key) || !value) continue;
    const present = target[key];
    if (Array.isArray(present) && Array.isArray(value)) present.splice(0, present.length, ...value);
    else if (isRecord(present) && isRecord(value)) mergeRow(present, value);
    else set(target, key, value);
  }
}

/** One level deep: members that the new row lacks stay. */
function mergeRow(row: Bag, values: Bag): void {
  for (const [key, value] of Object.entries(values)) if (isSafeName(key)) set(row, key, value);
}
