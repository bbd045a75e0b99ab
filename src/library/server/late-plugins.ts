import { fetchAnew } from '../../pure/fetch-anew';
import { own } from '../../pure/own';
import { tabStore } from '../../pure/plain-store';
import type { FileEntry } from '../../types/file-entry';
import { endBlocked, PATIENCE, tellBlocked } from '../core/blocked-parts';
import { appId } from '../core/running-app';
import { whenNothingIsOpen } from './when-nothing-is-open';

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
    if (areComing) {
      vrel.try(redrawBars, console.error);
      whenNothingIsOpen(() => redrawStation(!still.length));
    }
    if (hasNews && !areComing) restart();
    awaitMissing(still, Math.min(2 * pause, LONGEST_PAUSE), areComing);
    if (still.length) tellStaff();
    if (!app.station_enabled) tellGuests(missing, still, pause);
  };
  setTimeout(() => renewDigests(missing, () => app.action.loadEach(missing, tried)), pause);
}

/**
 * A file that was replaced while the page started never fits the digest that the page was told. In place of one that is no
 * longer listed, others may have come, which only a new start brings.
 */
function renewDigests(missing: FileEntry[], next: () => void): void {
  const take = (reply: any): void => {
    const { js, css, integrity } = reply?.plugins ?? {};
    const listed = [js, css].flat().filter(Boolean);
    for (const { file } of missing) {
      const path = file.slice(options.uri.wp.length);
      if (listed.length && !listed.includes(path)) restart();
      const digest = own<string>(integrity, path);
      if (digest) app.plugins.integrity = { ...app.plugins.integrity, [path]: digest };
    }
  };
  app.action.loadExternalScripts(appId().split('.')[2]).done(take).always(next);
}

/** A guest may already be choosing dishes, and look for the basket. */
function redrawBars(): void {
  const slider = $('#slider');
  if (!slider.children('.kesto-element-headers, .kesto-element-bars').remove().length) return;
  vrel.play.header(slider, { prepend: true });
  vrel.play.bar(slider);
}

/** The next restart may be minutes away, and a kitchen can't wait for its orders. */
function redrawStation(isWhole: boolean): void {
  if (!app.station_enabled || !app.init.finished) return;
  vrel.app.backend_user_types.station.init();
  if (isWhole) vrel.toast.close(notice);
}

function restart(): void {
  if (isRestarting) return;
  isRestarting = true;
  const attempt = (): void => (mayRestart() ? location.reload() : whenNothingIsOpen(attempt));
  whenNothingIsOpen(attempt);
}

function mayRestart(): boolean {
  const now = Date.now();
  return now - Number(tabStore.get(RESTARTED)) > BETWEEN_RESTARTS && tabStore.set(RESTARTED, String(now));
}

/** Without the tray they press in vain. */
function tellGuests(missing: FileEntry[], still: FileEntry[], pause: number): void {
  for (const entry of missing) {
    const { file } = entry;
    if (!still.includes(entry)) endBlocked(file);
    else if (pause >= PATIENCE) fetchAnew(file).catch((failure) => tellBlocked(file, failure));
  }
}

/** A kitchen without its module of orders looks like one that has none. */
function tellStaff(): void {
  if (!app.station_enabled || !app.init.finished || isRead || notice?.[0].isConnected) return;
  const read = (): void => {
    isRead = true;
  };
  notice = vrel.toast.new(
    label('station_incomplete'),
    'ion-alert-circled',
    'danger awaits-reload',
    '',
    false,
    null,
    read,
  );
}
