import type { Unset } from '../../../../pure/nothing';
import { lastSeen, showAmount } from '../../frame/counters';

export type CancelStep = (next: () => void) => void;

/** Runs what plug-ins want done before a cancellation, one after another. A step that doesn't go on calls it off. */
export function onCancelArray(steps: (CancelStep | Unset)[] | Unset, done: () => void): void {
  const run = (index: number): void => {
    const step = steps && steps[index];
    if (step) step(() => run(index + 1));
    else done();
  };
  run(0);
}

/** A module that has dealt with an item needn't wait for the next count. */
export function reduceDashboardAmount(moduleName: string): void {
  showAmount(moduleName, Math.max(lastSeen(moduleName) - 1, 0));
}
