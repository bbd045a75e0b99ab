import { isRecord } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';
import { conditionHolds } from '../expressions/conditions';
import { blockOf, findBlock, findBlockNear, findBlocks, HIDDEN_BY_DEPENDENCY, keyOf, typeOf } from './blocks';
import type { Column } from './definition';
import type { Form } from './form';
import { columnOf, getOption } from './options';
import { easyCollect, peek } from './saving/collect';

/** A column with a dependency shows while one of its sets of conditions holds. Hidden, it has no value. */

export interface DependencyIndex {
  /** The columns that depend on a column. */
  dependentFromMe: Record<string, string[]>;
  /** The columns that a column depends on. */
  dependent: Record<string, string[]>;
  /** Within `testTogether`, for each column those from which its test would change nothing. */
  settled?: Map<string, Set<string>>;
}

/** Conditions by the key of the column that they ask; `e` names the operator of those that have none. */
type ConditionSet = Record<string, any>;

export function registerDependencies(form: Form, block: HTMLElement, key: string): void {
  const sets = isOn(form.args.no_dependencies) ? [] : setsOf(form.current);
  if (!sets.length) return;
  const { dependentFromMe, dependent } = form.dependencyIndex;
  for (const [source] of sets.flatMap(conditionsOf)) {
    addOnce(dependentFromMe, source, key);
    addOnce(dependent, key, source);
  }
  block.setAttribute('data-has-dependencies', '1');
}

function setsOf(column?: Column): ConditionSet[] {
  const sets = column?.dependency && parseJson(column.dependency);
  return Array.isArray(sets) ? sets : [];
}

const conditionsOf = (set: ConditionSet): [string, any][] => Object.entries(set ?? {}).filter(([key]) => key !== 'e');

function addOnce(lists: Record<string, string[]>, name: string, key: string): void {
  lists[name] ??= [];
  if (!lists[name].includes(key)) lists[name].push(key);
}

/** Has many columns tested while nobody changes a value: a test is repeated only when something that it asks has turned. */
export function testTogether(form: Form, test: () => void): void {
  const { dependencyIndex: index } = form;
  index.settled = new Map(Object.keys(index.dependent).map((key) => [key, new Set()]));
  try {
    test();
  } finally {
    index.settled = undefined;
  }
}

/**
 * Shows or hides what depends on a column, and goes on from there. A column may be reached on several ways and is
 * tested on each, since the later one may have changed what it asks; one that meets itself ends its chain.
 */
export function checkDependencies(
  form: Form,
  source: string,
  chain = new Set<string>(),
  followed = new Set<string>(),
): void {
  const { dependentFromMe, settled } = form.dependencyIndex;
  const dependents = dependentFromMe[source];
  if (!dependents || chain.has(source)) return;
  chain.add(source);
  followed.add(source);
  for (const key of dependents) {
    const settledFor = settled?.get(key);
    const hasTurned = !settledFor?.has(source) && showOrHide(form, source, key);
    if (!hasTurned) settledFor?.add(source);
    // Eight switches that rule each other out have thousands of ways between them: only news goes on a second time.
    if (hasTurned || !followed.has(key)) checkDependencies(form, key, chain, followed);
  }
  chain.delete(source);
}

/** Shows or hides a column after a change of another one, and tells whether it wasn't so before. */
function showOrHide(form: Form, source: string, key: string): boolean {
  const comesFromList = isList(findBlock(form, source));
  let hasTurned = false;
  for (const block of findBlocks(form, key)) {
    // A column of the same key elsewhere in the form may have no dependency.
    if (!block.hasAttribute('data-has-dependencies')) continue;
    const isShown = setsOf(columnOf(form, block)).some((set) =>
      conditionsOf(set).every(([asked, condition]) => {
        const near = findBlockNear(form, block, asked);
        const value = near ? peek(form, near) : easyCollect(form, asked);
        const delimiter = (isList(near) && getOption(form, near, 'delimiter')) || ',';
        const items = comesFromList || isList(near) ? itemsOf(value, delimiter) : [value];
        return testsOf(condition, set.e).every((test) => items.some(test));
      }),
    );
    if (block.classList.contains(HIDDEN_BY_DEPENDENCY) !== isShown) continue;
    block.classList.toggle(HIDDEN_BY_DEPENDENCY, !isShown);
    hasTurned = true;
    unsettle(form, block);
  }
  return hasTurned;
}

/** The values of the fields around a block have changed as well. */
function unsettle({ dependencyIndex: { dependentFromMe, settled } }: Form, turned: HTMLElement): void {
  settled?.get(keyOf(turned))?.clear();
  for (let block = blockOf(turned); block && settled; block = blockOf(block.parentElement))
    for (const key of dependentFromMe[keyOf(block)] ?? []) settled.get(key)?.clear();
}

const isList = (block?: HTMLElement): boolean => !!block && typeOf(block) === 'list';

const itemsOf = (value: unknown, delimiter: string): string[] => (isUnset(value) ? [] : String(value).split(delimiter));

function testsOf(condition: unknown, operatorOfSet?: string): ((value: unknown) => boolean)[] {
  const { value: asked, operator } = isRecord(condition) ? condition : { value: condition, operator: '' };
  const tests = Array.isArray(asked) ? asked : [{ operator: operator || operatorOfSet, comparison: asked }];
  return tests.map((test) => (value) => holds(test.operator, test.comparison, value));
}

function holds(operator: string | undefined, comparison: unknown, value: unknown): boolean {
  // Stored forms count on the comparison standing on the left: "greater_than" 10 holds for 5.
  if (operator) return conditionHolds(operator, comparison, value);
  // biome-ignore lint/suspicious/noDoubleEquals: numbers come as texts
  return comparison === 'NOT NULL' ? !isUnset(value) : value == comparison;
}
