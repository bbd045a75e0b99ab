import { isCovered, leaveCover } from '../../../library/ui/pages/covers';
import { isEmbedded } from '../orders/embedded';

// On a phone people go back to be rid of what is open, and would leave the station, which then hears no orders. So before
// a press can open anything, the browser gets one more entry. Whoever goes back from it while something is open is led
// there again, and what lies on top closes. What a plug-in opens with an entry of its own goes by that one.

/** The mark of the last entry that was added or gone to. The one below an added entry has its mark with a minus. */
let here = 0;
/** To the entry from which somebody has gone back. */
let isReturning = false;

/** A late plug-in starts the station once more. */
export function followBack(): void {
  if (isDeviceApp || isEmbedded()) return;
  here = history.state?.atStation ?? 0; // a reload keeps the entries
  window.addEventListener('click', addEntry, true);
  window.addEventListener('popstate', goBack, true);
}

/** Browsers pass over entries that come without a press. A key's click has no `detail`, a script's isn't trusted either. */
function addEntry({ detail, isTrusted }: MouseEvent): void {
  // A code may have made a guest's page of it.
  if (!app.station_enabled || !(detail || isTrusted) || isCovered() || history.state?.atStation > 0) return;
  here = Date.now();
  // After a logout, guests turn their pages from here.
  history.replaceState({ step: 0, ...history.state, atStation: -here }, '');
  history.pushState({ ...history.state, atStation: here }, '');
}

function goBack(event: PopStateEvent): void {
  const left = here;
  here = event.state?.atStation ?? 0;
  const isBelow = left > 0 && here === -left;
  if (!app.station_enabled || !(isReturning || isBelow)) return;
  event.stopImmediatePropagation();
  /** From an open order to the list. */
  const wayBack = $('.station .back-button:visible').last();
  if (isReturning) {
    isReturning = false;
    if (isCovered()) leaveCover();
    else wayBack.trigger('click');
  } else if (isCovered() || wayBack.length) {
    isReturning = true;
    history.forward();
  } else history.back();
}
