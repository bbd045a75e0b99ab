import { covers, isCovered, leaveCover } from '../../../library/ui/pages/covers';
import { isEmbedded } from '../orders/embedded';

// On a phone people go back to be rid of what is open, and would leave the station, which then hears no orders. So the
// browser gets one more entry when something opens. Whoever goes back from it is led there again, and what lies on top
// closes. To add another entry then would not do: browsers pass over those that come without a press.

/** Entries are marked with how much may be open there. At the added one that is all, as at those of modules. */
const ALL = Number.POSITIVE_INFINITY;

let lastOpen = 0;
/** The mark of the entry that is shown. */
let here: number | undefined;
/** To the entry from which somebody has gone back. */
let isReturning = false;

/** A late plug-in starts the station once more. */
export function followBack(): void {
  if (isDeviceApp || isEmbedded()) return;
  here = history.state?.open; // a reload keeps the entries
  opened.observe(document.body, { childList: true });
  document.body.addEventListener('click', keepSoon);
  window.addEventListener('popstate', goBack, true);
}

const opened = new MutationObserver(keepEntry);
const keepSoon = (): void => void setTimeout(keepEntry);

/** From an open order to the list. */
const waysBack = (): JQuery => $('.station .back-button:visible');
const countOpen = (): number => covers().length + waysBack().length;

function keepEntry(): void {
  if (!app.station_enabled) return; // a code may have made a guest's page of it
  const before = lastOpen;
  lastOpen = countOpen();
  if (lastOpen <= before || history.state?.open === ALL) return;
  // After a logout, guests turn their pages from here.
  history.replaceState({ step: 0, ...history.state, open: before }, '');
  history.pushState({ ...history.state, open: ALL }, '');
  here = ALL;
}

function goBack(event: PopStateEvent): void {
  if (!app.station_enabled) return;
  const left = here;
  here = event.state?.open;
  const mayBeOpen = here ?? ALL;
  const isTooMuch = countOpen() > mayBeOpen;
  // What came with the added entry has been closed meanwhile, and the one below shows the same.
  const isSpare = left === ALL && mayBeOpen < ALL;
  if (!isReturning && !isTooMuch && !isSpare) return;
  event.stopImmediatePropagation();
  if (isReturning) {
    isReturning = false;
    closeTop();
  } else if (isTooMuch) {
    isReturning = true;
    history.forward();
  } else history.back();
}

function closeTop(): void {
  if (isCovered()) leaveCover();
  else waysBack().last().trigger('click');
  keepEntry();
}
