import { btn } from '../../library/ui/elements/button';
import { div } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';
import { claim } from '../../library/ui/gestures/touches';
import { icons } from '../../library/ui/icons/icons';
import { prefersStillness } from '../../pure/stillness';
import { onDemand } from '../on-demand';
import { whenRemoved } from '../ui/when-removed';

export interface SortingOptions {
  /** Which children can be dragged, also those that come later. All of them, unless it says otherwise. */
  items?: string;
  /** They only go up and down. */
  isVertical?: boolean;
  /** After every drop and every step, with the item in its new place. */
  onDrop?: (item: JQuery) => void;
}

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };
const BUTTONS = 'kesto-sorting-steps';

/** What has a use of its own for a pointer that is pressed and moved. */
const CONTROLS = `input, textarea, select, button, a, canvas, .cropper-container,
  [contenteditable="true"], [role="button"], [role="switch"], [role="slider"]`;

/** In px: a click with an unsteady hand is still a click. */
const START_DISTANCE = 10;
/** In ms: a finger that moves sooner scrolls the page. */
const HOLD = 200;

/**
 * Lets people sort the children of a list by dragging them, until the list is removed. It needn't be in the page yet.
 * An arrow key moves the one that has the focus, or whose `stepButtons` have it.
 */
export function sortByDrag(list: JQuery, { items = '*', isVertical, onDrop }: SortingOptions = {}): void {
  let sortable: { destroy(): void } | undefined;
  let isGone = false;

  function load(): void {
    onDemand(
      'drag-sorting',
      ({ Sortable }) => {
        if (isGone) return;
        sortable = new Sortable(list[0], {
          draggable: `>${items}`,
          ...(isVertical && { direction: 'vertical' }),
          filter: isOnControl,
          preventOnFilter: false,
          // The browser's own dragging knows no distance to start at, and differs on every phone.
          forceFallback: true,
          fallbackTolerance: START_DISTANCE,
          delay: HOLD,
          delayOnTouchOnly: true,
          touchStartThreshold: START_DISTANCE,
          animation: prefersStillness() ? 0 : 150,
          onStart: ({ item }) => copyChoices(item, Sortable.ghost),
          onEnd: ({ item }) => onDrop?.($(item)),
        });
      },
      // All else in the list works without the script, so a failure isn't worth a popup.
      () => isGone || list.one('pointerdown', load),
    );
  }

  function step(item: HTMLElement, by: number): void {
    const all = itemsOf(list, items).get();
    const neighbour = all[all.indexOf(item) + by];
    if (!neighbour) return;
    // The neighbour gives way, so that the item keeps the focus.
    if (by < 0) item.after(neighbour);
    else item.before(neighbour);
    item.scrollIntoView({ block: 'nearest' });
    onDrop?.($(item));
  }

  list.addClass('kesto-sortable');
  list.on('keydown', (event) => {
    const { target, key } = event;
    const item = itemsOf(list, items)
      .get()
      .find((one) => one.contains(target));
    const isMeant = target === item || target.closest(`.${BUTTONS}`);
    if (!item || !isMeant || !STEPS[key] || event.isDefaultPrevented()) return;
    event.preventDefault();
    step(item, STEPS[key]);
  });
  // Or the sheet that the list stands in would go down with the item.
  const claimIfHeld = (event: TouchEvent): void => {
    if (list.children('.sortable-chosen').length) claim(event);
  };
  list[0].addEventListener('touchmove', claimIfHeld, { passive: false });
  whenRemoved(list, () => {
    isGone = true;
    sortable?.destroy();
  });
  load();
}

/** For an item: two buttons that move it as the arrow keys do, for people who can't drag it. */
export function stepButtons(name = ''): JQuery {
  const button = (key: string, word: string, picture: string): JQuery => {
    const spoken = [label(word), name].filter(Boolean).join(': ');
    const made = btn('', icon(picture), () => made.trigger($.Event('keydown', { key })), { 'aria-label': spoken });
    return made;
  };
  const buttons = [button('ArrowUp', 'move_up', icons.move_up), button('ArrowDown', 'move_down', icons.move_down)];
  // A press in some browsers gives no focus to a link, but to what holds it.
  return div(BUTTONS, buttons, { tabindex: -1 });
}

/** The items of a list in their order, without the copy that stands among them during a drag. */
export const itemsOf = (list: JQuery, items: string): JQuery => list.children(items).not('.sortable-fallback');

/** An item may be a button itself. */
function isOnControl({ target }: Event, item: HTMLElement | null): boolean {
  const control = (target as Element).closest(CONTROLS);
  return !!control && control !== item && !!item?.contains(control);
}

/** The copy that follows the pointer would show the first entry of each drop-down. */
function copyChoices(item: HTMLElement, copy: HTMLElement | null): void {
  const lists = item.querySelectorAll('select');
  for (const [place, list] of copy?.querySelectorAll('select').entries() ?? []) list.value = lists[place].value;
}
