interface Task {
  /** Milliseconds. */
  timer: number;
  /** Runs once at the start too. */
  immediate?: boolean;
  exec: () => void;
}

const RESCAN = '$$$$GLOBAL$$$$';

/** Articles whose promotion runs, so that its end is noticed. */
const promoted = new Set<string>();

/** Repeating work of the whole app. Plug-ins may add tasks at any time. */
export const intervals: Record<string, Task> = {
  promotions: { timer: 5000, immediate: true, exec: stampPromotions },
};

/** Starts each task once, and looks for new ones every ten seconds. */
export function setIntervals(): void {
  const running = vrel.app.temp_data.intervals;
  for (const [name, { timer, immediate, exec }] of Object.entries(intervals)) {
    if (running[name]) continue;
    running[name] = window.setInterval(exec, timer);
    if (immediate) exec();
  }
  running[RESCAN] ||= window.setInterval(setIntervals, 10_000);
}

/**
 * A price depends on the clock, which views can't follow: a new stamp on the row has them draw the price again, while
 * the promotion runs and once more when it has ended.
 */
function stampPromotions(): void {
  if (app.station_enabled) return;
  for (const element of $('.kesto-element-articles')) {
    const id = element.dataset.id ?? '';
    const row = localCache.articles?.[id];
    if (!row) continue;
    const isRunning = isPromoted(row);
    if (isRunning || promoted.has(id)) row.article_promo_enable = time.timestamp.UTC();
    if (isRunning) promoted.add(id);
    else promoted.delete(id);
  }
}

function isPromoted(row: Record<string, any>): boolean {
  const { menu_price, menu_special_price, article_promo_enable, article_promo_start, article_promo_end } = row;
  const { getPricingOutput } = vrel.play.methods.articles._all;
  return getPricingOutput(
    menu_price,
    menu_special_price,
    article_promo_enable,
    article_promo_start,
    article_promo_end,
    true,
  );
}
