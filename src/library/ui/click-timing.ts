import type { Unset } from '../../pure/nothing';

const DOUBLE = 250;

/** Runs the action once a burst of calls under the same name has stopped for so many seconds. */
export function didStopSameAction(name: string, seconds: number, action: () => void): true {
  globalThis.$didStopSameAction ??= {};
  const pending = globalThis.$didStopSameAction;
  clearTimeout(pending[name]);
  pending[name] = window.setTimeout(() => {
    delete pending[name];
    action();
  }, seconds * 1000);
  return true;
}

/** Called at each click: two within a quarter of a second are a double click, and the single one doesn't count then. */
export function doubleClick(onDouble?: (() => void) | Unset, onSingle?: (() => void) | Unset): boolean {
  const isSecond = !!globalThis.$doubleClicked;
  globalThis.$allowSingleClick = !isSecond;
  if (isSecond) {
    if (onDouble) onDouble();
    return true;
  }
  globalThis.$doubleClicked = true;
  setTimeout(() => {
    globalThis.$doubleClicked = false;
    if (globalThis.$allowSingleClick && onSingle) onSingle();
  }, DOUBLE);
  return false;
}
