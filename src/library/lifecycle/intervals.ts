import { hasPromotionEnded, isPromoted, nextPriceChange } from '../../pure/rows/price';
import { runAll } from '../../pure/run-all';

interface Task {
  /** Milliseconds. */
  timer: number;
  /** Runs once at the start too. */
  immediate?: boolean;
  exec: () => void;
}

/** Of the looks at promotions, in seconds. */
const PERIOD = 5;

const RESCAN = '$$$$GLOBAL$$$$';

/** Repeating work of the whole app. Plug-ins may add tasks at any time. */
export const intervals: Record<string, Task> = {
  promotions: { timer: PERIOD * 1000, immediate: true, exec: stampPromotions },
};

/** Starts each task once, and looks for new ones every ten seconds. */
export function setIntervals(): void {
  const running = vrel.app.temp_data.intervals;
  for (const [name, task] of Object.entries(intervals)) {
    if (!task || running[name]) continue;
    const { timer, immediate, exec } = task;
    running[name] = window.setInterval(exec, timer);
    if (immediate) runAll([exec]);
  }
  running[RESCAN] ||= window.setInterval(setIntervals, 10_000);
}

/** When the promotions were looked at last, in Unix seconds. */
let lastLook = 0;

/**
 * A price depends on the clock, which instances can't follow: a new stamp on the row has them draw the price again, while
 * the promotion runs and once more when it has ended.
 */
function stampPromotions(): void {
  if (app.station_enabled) return;
  const now = time.timestamp.UTC();
  let next = Number.POSITIVE_INFINITY;
  for (const { dataset } of $('.kesto-element-articles')) {
    const row = localCache.articles?.[dataset.id ?? ''];
    if (!row) continue;
    if (isPromoted(row, now) || hasPromotionEnded(row, lastLook, now)) row.article_promo_enable = now;
    next = Math.min(next, nextPriceChange(row, now));
  }
  lastLook = now;
  // Until the next look, guests would read a price that no longer holds, and order.
  if (next <= now + PERIOD) setTimeout(stampPromotions, next * 1000 - Date.now());
}
