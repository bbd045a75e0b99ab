/** Where dialogs and messages lie, unless a caller lifts a dialog. */
const LAYER = 999;
const COVERS = '.vrelModal[aria-hidden="false"], .popup-classic';
/** The page itself: what floats beside it, such as toasts and pickers, must stay in reach. */
const PAGE = 'body > :is(#main, #menu), #slider > *';

const layerOf = (cover: HTMLElement): number => Number(cover.style.zIndex) || LAYER;

/** Above all dialogs: a request may fail under one that waits for it, which lies higher than others. */
export const highestLayer = (): number => Math.max(LAYER, ...$('.vrelModal').toArray().map(layerOf));

/** The dialog or message that people see in front of all others. */
export const inFront = (): HTMLElement | undefined =>
  $(COVERS)
    .toArray()
    .sort((one, other) => layerOf(one) - layerOf(other))
    .pop();

let outOfReach: HTMLElement[] = [];
let watcher: MutationObserver | undefined;

/** Keyboards and screen readers reach nothing that is covered, until the cover has gone, whoever removed it. */
export function keepCoveredOutOfReach(): void {
  watcher ??= new MutationObserver(updateReach);
  watcher.observe(document.body, { childList: true });
  updateReach();
}

/** Lets go first, also of what has left the page meanwhile: nothing may stay out of reach for good. */
export function updateReach(): void {
  for (const element of outOfReach) element.inert = false;
  const front = inFront();
  outOfReach = front ? coveredBy(front).filter((element) => !element.inert) : [];
  for (const element of outOfReach) element.inert = true;
}

function coveredBy(front: HTMLElement): HTMLElement[] {
  const page = front.dataset.overlay === 'none' ? $() : $(PAGE);
  const leftInSight = front.classList.contains('show-social-header') ? '.kesto-element-bars' : '';
  return $(COVERS)
    .add(page.not(leftInSight))
    .toArray()
    .filter((element) => !element.contains(front));
}
