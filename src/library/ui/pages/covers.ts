/** What may lie over the pages, with what a guest presses there to be rid of it. */
const COVERS: [selector: string, wayOut: (cover: JQuery) => JQuery][] = [
  ['.picker', (panel) => panel.children('.picker-back')],
  ['.kesto-rightclick-overlay', (overlay) => overlay],
  ['.kesto-menu', (panel) => panel.find('.close-div').children().first()],
  ['.popup-classic', (box) => box.find('.btns').children('.cancel, :only-child')], // any other may be a "Yes"
  ['.vrelModal', (dialog) => dialog.find('.vrelModal-button-close, .goes-back:visible').not('.vHidden').last()],
  ['.kesto-menu-veil, div.station-sidebar-show', (veil) => veil],
];
const SELECTORS = COVERS.map(([selector]) => selector).join();

/** Those that are there, also dialogs that wait below others. */
export const covers = (): JQuery => $(document.body).children(SELECTORS).not('[data-success]');

/** Whether something lies over the pages, or over the element. */
export function isCovered(element?: Element): boolean {
  const { top } = findTop();
  return !!top && !top.contains(element ?? null);
}

/** Presses the way out of what lies on top. Work that is under way has none, nor has a sign-in that is required. */
export const leaveCover = (): void => findTop().leave?.();

/** What opened last lies on top, whatever it is, unless something is lifted. */
function findTop(): { top?: Element; leave?: () => void } {
  const layerOf = (cover: Element): number => Number(getComputedStyle(cover).zIndex) || 0;
  const shown = covers().not('[aria-hidden="true"]').toArray();
  const top = $(shown.sort((one, other) => layerOf(one) - layerOf(other)).pop() ?? []);
  const [, wayOut] = COVERS.find(([selector]) => top.is(selector)) ?? [];
  return { top: top[0], leave: wayOut && (() => void wayOut(top).trigger('click')) };
}
