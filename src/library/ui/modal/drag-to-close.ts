import type { Unset } from '../../../pure/nothing';
import { swipe } from '../gestures';
import { HOLDS } from '../gestures/drag-away';
import type { Modal } from './options';

/** When a sheet that was let go too early covers the one below again. */
const SPRUNG_BACK = 300;

/** What somebody has filled in must not go with a finger that scrolls: from then on only the head moves the sheet. */
export function holdSheet(filled: JQuery<any> | Element | Unset): void {
  $((filled || []) as Element)
    .closest('.vrelModal')
    .children()
    .not('.vrelModal-header')
    .addClass(HOLDS);
}

/** The only sheet is pulled down; one that came from the side is pushed back there and uncovers the one below. */
export function dragToClose(dialog: Modal, isFirst: boolean): void {
  dialog.on('input', () => holdSheet(dialog));
  vrel.try(() => {
    const close = (): void => vrel.modal.close(dialog);
    if (isFirst) {
      swipe.verticalDraggableToBottom(dialog, dialog.find('.vrelModal-wrap'), close, null, true);
      return;
    }
    const below = dialog.prevAll('.vrelModal').first();
    let place = '';
    const follow = (distance: number): void => {
      if (distance > 0) {
        place = `calc(-100vw + ${distance}px)`;
        below.addClass('vrel-uncovered').css({ left: place, transition: 'none' });
      } else {
        below.css({ left: '', transition: '' });
        setTimeout(() => below.removeClass('vrel-uncovered'), SPRUNG_BACK);
      }
    };
    swipe.horizontalDraggableEdgeToRight(dialog, follow, () => {
      close();
      // It comes in from where the finger left it.
      below.removeClass('vrel-uncovered').css({ left: '', transition: '', '--from': place });
    });
  });
}
