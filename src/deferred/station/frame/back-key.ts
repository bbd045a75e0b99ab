import { isCovered, leaveCover } from '../../../library/ui/pages/covers';
import { isEmbedded } from '../orders/embedded';

// On a phone people go back to be rid of what is open, and would leave the station, which then hears no orders. So before
// a press can open anything, the browser gets one more entry. Whoever goes back from it while something is open is led
// there again, and what lies on top closes. What a plug-in opens with an entry of its own goes by that one.

/** More than people close one after the other. A plug-in's way back may itself go back, and would be pressed for ever. */
const MOST = 9;

/** The mark of the last entry that was added or gone to. The one below an added entry has its mark with a minus. */
let here = 0;
/** To the entry from which somebody has gone back. */
let isReturning = false;
/** How often that may happen until somebody presses something again. */
let rest = MOST;

/** A late plug-in starts the station once more. */
export function followBack(): void {
  if (isDeviceApp || isEmbedded()) return;
  here = history.state?.atStation ?? 0; // a reload keeps the entries
  history.replaceState({ ...history.state, atStation: here }, '');
  window.addEventListener('click', addEntry, true);
  window.addEventListener('keydown', addForKey, true);
  window.addEventListener('popstate', goBack, true);
}

/** From an open order to the list. */
const waysBack = (): JQuery => $('.station .back-button:visible');

/** Browsers pass over entries that come without a press. A script's click has no `detail`, and isn't trusted either. */
function addEntry({ detail, isTrusted }: UIEvent): void {
  // A code may have made a guest's page of it.
  if (!app.station_enabled || !(detail || isTrusted)) return;
  rest = MOST;
  const { atStation } = history.state ?? {};
  const isOfPlugin = atStation === undefined && waysBack().length > 0;
  if (isCovered() || atStation > 0 || isOfPlugin) return;
  here = Date.now();
  // After a logout, guests turn their pages from here.
  history.replaceState({ step: 0, ...history.state, atStation: -here }, '');
  history.pushState({ ...history.state, atStation: here }, '');
}

/** What only looks like a button is clicked by a script. */
const addForKey = (event: KeyboardEvent): void => void ([' ', 'Enter'].includes(event.key) && addEntry(event));

function goBack(event: PopStateEvent): void {
  const left = here;
  here = event.state?.atStation ?? 0;
  const isBelow = left > 0 && here === -left;
  if (!app.station_enabled || !(isReturning || isBelow)) return;
  event.stopImmediatePropagation();
  if (isReturning) {
    isReturning = false;
    if (isCovered()) leaveCover();
    else waysBack().last().trigger('click');
  } else if (rest && (isCovered() || waysBack().length)) {
    rest -= 1;
    isReturning = true;
    history.forward();
  } else history.back();
}
