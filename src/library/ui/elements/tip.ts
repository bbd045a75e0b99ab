import { deferredScripts } from '../../core/deferred-scripts';

/** Gives an element a tooltip. Nobody points at it before the first screen stands, so nothing waits for the popovers. */
export function addTip(element: JQuery, side: string, text: string, isShown = false): void {
  deferredScripts.when('deferred', () =>
    vrel.try(() => {
      const { popover } = vrel.plugins;
      popover.tip(element, side, text);
      if (isShown) setTimeout(() => popover.show(element), 100);
    }),
  );
}
