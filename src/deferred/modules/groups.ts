import { parseJson } from '../../pure/json';
import { conditionHolds } from '../expressions/conditions';
import type { Condition, Groups } from './definition';

// Stored conditions and mappings are lists of groups, or records of them.

export const groupsOf = (groups: Groups): [string, Condition][][] =>
  Object.values<any>(parseJson(groups)).map((group) => Object.entries<Condition>(group ?? {}));

/** Whether all conditions of some group hold. `values` gives what is compared: the data, and what the condition names. */
export function someGroupHolds(
  groups: Groups,
  values: (key: string, condition: Condition) => [value: unknown, comparison: unknown],
): boolean {
  return groupsOf(groups).some((group) =>
    group.every(([key, condition]) => {
      try {
        return conditionHolds(condition.operator, ...values(key, condition));
      } catch (error) {
        console.warn(`The condition on "${key}" fails.`, error);
        return false;
      }
    }),
  );
}

/** The values of a mapping by name. A later group wins. */
export const mappingOf = (groups: Groups): Record<string, any> =>
  Object.fromEntries(groupsOf(groups).flatMap((group) => group.map(([name, entry]) => [name, entry?.comparison])));
