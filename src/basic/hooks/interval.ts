import { isUnset, type Unset } from '../../pure/nothing';
import { registered, registry } from '../../pure/registry';

const DEFAULT_PERIOD = 1500;

/**
 * Repeats a task as long as it returns true, at most `maxRuns` times. A name stands for one task: a new one takes the
 * place of the old, unless the old is to be kept. With `runNow` the task also runs at once, which counts as no run.
 */
export function kesto_create_global_interval(
  name: string,
  task: () => unknown,
  period?: number | Unset,
  runNow?: boolean,
  maxRuns?: number | Unset,
  keepExisting?: boolean,
): void {
  if (keepExisting && registered('$KESTO_GLOBAL_INTERVALS', name)) return;
  stop(name);

  let runs = 0;
  let hasFailed = false;
  const tick = (): void => {
    let goesOn = true;
    try {
      goesOn = task() === true;
    } catch (error) {
      if (!hasFailed) console.error(`The repeated task "${name}" fails.`, error);
      hasFailed = true;
    }
    runs++;
    if (!goesOn || (!isUnset(maxRuns) && runs >= maxRuns)) stop(name);
  };
  registry('$KESTO_GLOBAL_INTERVALS')[name] = setInterval(tick, isUnset(period) ? DEFAULT_PERIOD : period);
  if (runNow) vrel.try(task);
}

function stop(name: string): void {
  clearInterval(registered('$KESTO_GLOBAL_INTERVALS', name));
  delete registry('$KESTO_GLOBAL_INTERVALS')[name];
}
