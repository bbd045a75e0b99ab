import { isOff } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { type Content, div, newElement } from '../elements/element';
import { icon } from '../elements/icon';
import { say } from '../say';
import { keepOffButtons } from './keep-off-buttons';

export type Toast = JQuery & { close(): void };

export const CHECK = 'ion-ios-checkmark-empty';
const WAY_OUT = 200;
/** Pixels after which a dragged toast doesn't come back. */
const FAR = 80;

/** `iconClasses` null means no icon; a type that begins with a blank holds colour classes; `timeout` false means for ever. */
export function show(
  content: Content,
  iconClasses?: string | Unset,
  type?: string | Unset,
  position?: string | Unset,
  timeout?: number | Unset,
  _unused?: unknown,
  onClosed?: (() => void) | Unset,
  closeOthers?: boolean | Unset,
  closeOnClick?: boolean | Unset,
): Toast {
  if (closeOthers) vrel.toast.closeAll();
  const notice = div(`kesto-toaster alert-${type || 'success'}`, [
    iconClasses !== null && div('kesto-toast-icon', icon(iconClasses || CHECK)),
    div('kesto-toast-title', content),
    newElement('button', icon('ion-close'), 'kesto-toast-close', { type: 'button', 'aria-label': label('close') }),
  ]);
  // Screen readers pass over a mere status that comes with its words.
  if (/error|danger/.test(type || '')) notice.attr('role', 'alert');
  else say(notice.children('.kesto-toast-title').text());

  const leave = (): void => {
    if (notice.hasClass('leaving')) return;
    timer.pause();
    notice.addClass('leaving');
    setTimeout(() => {
      if (!notice[0].isConnected) return;
      const wrapper = notice.parent();
      notice.remove();
      if (!wrapper.children().length) wrapper.remove();
      if (onClosed) onClosed();
    }, WAY_OUT);
  };
  const timer = pausable(leave, timeout === false ? Number.POSITIVE_INFINITY : timeout || 2000);
  notice.on({ leave, forget: timer.pause, pointerenter: timer.pause, pointerleave: timer.go });
  notice.find('.kesto-toast-close').on('click', leave);
  if (!isOff(closeOnClick)) notice.find('.kesto-toast-icon, .kesto-toast-title').on('click', leave);
  leaveByDrag(notice, leave);
  wrapperAt(position || 'bottomRight').append(notice);
  keepOffButtons();
  timer.go();
  return Object.assign(notice, { close: () => vrel.toast.close(notice) });
}

/** Removes wrappers with all their toasts at once. */
export function forget(wrappers: JQuery): void {
  wrappers.find('.kesto-toaster').trigger('forget');
  wrappers.remove();
}

/** Toasts of one place share a wrapper. */
function wrapperAt(position: string): JQuery {
  const wrapper = $(`.kesto-toasts.${position}`);
  return wrapper.length ? wrapper : div(`kesto-toasts ${position}`).appendTo(document.body);
}

/** A timer that stands still while the toast is being read. */
function pausable(work: () => void, time: number) {
  let [left, since, timer] = [time, 0, 0];
  return {
    go(): void {
      clearTimeout(timer);
      since = Date.now();
      if (left !== Number.POSITIVE_INFINITY) timer = window.setTimeout(work, left);
    },
    pause(): void {
      clearTimeout(timer);
      left = Math.max(left - (Date.now() - since), 0);
    },
  };
}

function leaveByDrag(notice: JQuery, leave: () => void): void {
  notice.on('pointerdown', (start) => {
    const moved = (event: JQuery.TriggeredEvent): number => (event.pageX ?? 0) - (start.pageX ?? 0);
    const isFar = (event: JQuery.TriggeredEvent): boolean => Math.abs(moved(event)) > FAR;
    notice.on('pointermove.drag', (event) => notice.css('transform', `translateX(${moved(event)}px)`));
    notice.on('pointerup.drag pointercancel.drag pointerleave.drag', (event) => {
      notice.off('.drag');
      if (isFar(event)) leave();
      else notice.css('transform', '');
    });
  });
}
