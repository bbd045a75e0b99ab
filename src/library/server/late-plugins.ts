import { tabStore } from '../../pure/plain-store';
import type { FileEntry } from '../../types/file-entry';

const LONGEST_PAUSE = 30_000;
const RESTARTED = 'restarted-for-plugins';
/** Servers that fail at each start, and deliver a moment later, must not have the page start for ever. */
const BETWEEN_RESTARTS = 5 * 60_000;

let isRestarting = false;
let notice: JQuery | undefined;
let isRead = false;

/**
 * The app has started without these files. What comes later runs at once, so that guests can order. But the moments in
 * which plug-ins add screens and modules are over: the page starts anew when nothing more is on its way.
 */
export function awaitMissing(missing: FileEntry[], pause = 1000, hasNews = false): void {
  if (!missing.length) {
    if (hasNews) restart();
    return;
  }
  const tried = (still: FileEntry[]): void => {
    const areComing = still.length < missing.length;
    if (areComing) vrel.try(redrawBars, console.error);
    if (hasNews && !areComing) restart();
    awaitMissing(still, Math.min(2 * pause, LONGEST_PAUSE), areComing);
    tellStaff();
  };
  setTimeout(() => app.action.loadEach(missing, tried), pause);
}

/** A guest may already be choosing dishes, and look for the basket. */
function redrawBars(): void {
  const slider = $('#slider');
  if (!slider.children('.kesto-element-headers, .kesto-element-bars').remove().length) return;
  vrel.play.header(slider, { prepend: true });
  vrel.play.bar(slider);
}

/** As soon as nobody loses anything by it. */
function restart(): void {
  if (isRestarting) return;
  isRestarting = true;
  const attempt = (): void => {
    if (!isAnythingOpen() && mayRestart()) location.reload();
    else {
      tellStaff();
      onStopDisturbing(attempt, false, true);
    }
  };
  onStopDisturbing(attempt, false, true);
}

/** Beside what covers the page: where a guest or staff have gone, and what they have typed there. */
function isAnythingOpen(): boolean {
  const isTyped = (field: HTMLElement): boolean => {
    const { value, defaultValue } = field as HTMLInputElement;
    return value !== defaultValue;
  };
  return (
    loader.isShown() ||
    !!globalThis.$KESTO_UNSAVED_CHANGES ||
    $('#slider > .swiper-wrapper > .swiper-slide-active').index() > 0 ||
    $('.back-button').is(':visible') ||
    $('input, textarea').filter(':visible').get().some(isTyped)
  );
}

function mayRestart(): boolean {
  const now = Date.now();
  return now - Number(tabStore.get(RESTARTED)) > BETWEEN_RESTARTS && tabStore.set(RESTARTED, String(now));
}

/** A kitchen without its module of orders looks like one that has none. */
function tellStaff(): void {
  if (!app.station_enabled || !app.init.finished || isRead || notice?.[0].isConnected) return;
  const read = (): void => {
    isRead = true;
  };
  notice = vrel.toast.new(label('station_incomplete'), 'ion-alert-circled', 'danger', '', false, null, read);
}
