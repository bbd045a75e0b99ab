/** Where dialogs and messages lie, unless a caller lifts a dialog. */
const LAYER = 999;
const COVERS = '.vrelModal[aria-hidden="false"], .popup-classic';
/** The page itself: what floats beside it, such as toasts and pickers, must stay in reach. */
const PAGE = 'body > :is(#main, #menu), #slider > *';

const layerOf = (cover: HTMLElement): number => Number(cover.style.zIndex) || LAYER;

/** For what opens now, last in the page: above all that is open, of which some lies higher, and all that its target is in. */
export const highestLayer = (target = $()): number =>
  Math.max(
    LAYER,
    ...$('.vrelModal, .popup-classic, .kesto-menu, .popover-base')
      .add(target.parents().addBack())
      .toArray()
      .map((part) => Number(getComputedStyle(part).zIndex) || 0),
  );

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
