import type { Modal } from './options';

/** The only sheet is pulled down; one that came from the side is pushed back there and uncovers the one below. */
export function dragToClose(dialog: Modal, isFirst: boolean): void {
  vrel.try(() => {
    const { swipe } = vrel.plugins;
    const close = (): void => vrel.modal.close(dialog);
    if (isFirst) {
      swipe.verticalDraggableToBottom(dialog, dialog.find('.vrelModal-wrap'), close, null, true);
      return;
    }
    const below = dialog.prevAll('.vrelModal').first();
    const follow = (distance: number): void => {
      below.css(
        distance > 0 ? { left: `calc(-100vw + ${distance}px)`, transition: 'none' } : { left: '', transition: '' },
      );
    };
    swipe.horizontalDraggableEdgeToRight(dialog, follow, () => {
      follow(0);
      close();
    });
  });
}
