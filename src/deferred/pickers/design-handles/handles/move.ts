/// <reference types="jqueryui" />
import { asButton } from '../../../../library/ui/elements/as-button';
import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { type Callback, HIGHLIGHT, obeyFingers, partOf } from './parts';

type Moved = Callback<[left: number, top: number, data: JQueryUI.DraggableEventUIParams]>;

/** The widget gets them all too, as its settings. */
interface MoveOptions {
  dragClass?: string;
  no_handle?: unknown;
  lockable?: unknown;
  [setting: string]: unknown;
}

const HANDLE = 'ui-draggable-kesto-handle';
const READOUT = 'kesto-designer-pos';
const READOUT_OPTIONS = ['showPositions', 'showPosition', 'showPos', 'positions'];

let settling = 0;

export function addMoving(
  element: JQuery,
  onStart?: Moved,
  onStop?: Moved,
  _unused?: unknown,
  onDrag?: Moved,
  _unused2?: unknown,
  _unused3?: unknown,
  given?: MoveOptions | Unset,
): void {
  const options = given || {};
  const { draggable } = vrel.plugins;
  const dragClass = options.dragClass || HIGHLIGHT;
  const hasReadout = READOUT_OPTIONS.some((name) => isOn(options[name]));
  const tell = (callback: Moved, data: JQueryUI.DraggableEventUIParams): void => {
    if (callback) callback(data.position.left, data.position.top, data);
  };

  element.draggable({
    scroll: false,
    start(_event, data) {
      clearTimeout(settling);
      draggable.isDragging = true;
      element.addClass(dragClass);
      tell(onStart, data);
    },
    drag(_event, data) {
      tell(onDrag, data);
      if (hasReadout) partOf(element, READOUT).text(`x: ${data.position.left}, y: ${data.position.top}`);
    },
    stop(_event, data) {
      settling = window.setTimeout(() => (draggable.isDragging = false), 50);
      element.removeClass(dragClass).children(`.${READOUT}`).remove();
      tell(onStop, data);
    },
    ...options,
  });

  element.children(`.${HANDLE}`).remove();
  if (!isOn(options.no_handle)) obeyFingers(div(HANDLE).appendTo(element));
  if (isOn(options.lockable) && window.innerWidth >= 480) addLock(element);
}

/** Each new lock starts as the last one was left. */
function addLock(element: JQuery): void {
  const lock = asButton(div(`${HANDLE} ui-draggable-locker`, '', { 'aria-label': label('drag_lock') }));
  const show = (isUnlocked: boolean): void => {
    lock.toggleClass('unlocked', isUnlocked).attr('aria-pressed', String(!isUnlocked));
    element.draggable(isUnlocked ? 'enable' : 'disable');
  };
  lock.appendTo(element).on('click', () => {
    globalThis.$draggableUnlocked = !lock.hasClass('unlocked');
    show(globalThis.$draggableUnlocked);
  });
  show(isOn(globalThis.$draggableUnlocked));
}
