import { storage } from '../../../library/core/storage';
import { isOff, isOn } from '../../../pure/flag';
import type { Renderer } from '.';

const EVERY = 1000;
const BELOW = 45;
/** A table that begins far down the page still shows some rows. */
const LEAST_HEIGHT = 260;

const timers = new WeakMap<Renderer, number>();

/** A table scrolls by itself and ends with the window. Nothing tells when what stands above it grows, so it looks. */
export function keepFitting(table: Renderer): void {
  const { container } = table;
  if (timers.has(table)) {
    // It has come from a wide screen to a narrow one, or the other way.
    clearTimeout(timers.get(table));
    container.css({ maxHeight: '', overflowY: '' });
  }
  if (!fitsWindow(table)) return;
  limit(container);
  container.css('overflow-y', 'scroll');
  const again = (): void => {
    if (!container[0].isConnected) return;
    adjust(container);
    timers.set(table, window.setTimeout(again, EVERY));
  };
  timers.set(table, window.setTimeout(again, EVERY));
}

/** Before the next frame, or new rows couldn't be scrolled to for a second, and the table would jump then. */
export function fitSoon(table: Renderer): void {
  if (table.parent && fitsWindow(table))
    requestAnimationFrame(() => table.container[0].isConnected && adjust(table.container));
}

const fitsWindow = (table: Renderer): boolean =>
  !table.isPixelingDisabled() && !isOff(table.args['overflow-y']) && !isOn(storage.get('localUser.qableOverflowY'));

function adjust(container: JQuery): void {
  const most = limit(container);
  container.css('overflow-y', container[0].offsetHeight < Math.floor(most) ? 'hidden' : 'scroll');
}

/** Returns how high the table may get. */
function limit(container: JQuery): number {
  const taken = Math.min((container.offset()?.top ?? 0) + BELOW, window.innerHeight - LEAST_HEIGHT);
  container.css('max-height', `calc(100vh - ${taken}px)`);
  return window.innerHeight - taken;
}
