import { openDialogs } from '../../../library/ui/modal/stack';

/** The selection that shows now. */
let current: { instanceId: unknown; word: string } = { instanceId: undefined, word: '' };

const push = (): void =>
  history.pushState(
    { instanceId: current.instanceId },
    `State ${current.instanceId}`,
    `#${current.word}/${current.instanceId}`,
  );

/** Keeps a selection in the browser's history, whose back button then returns to it. */
export function record(entryId: unknown, title = ''): void {
  current = { instanceId: entryId, word: title.split(' ')[0] };
  if (globalThis.$KESTO_SIDEBAR_PREVENT_HISTORY) globalThis.$KESTO_SIDEBAR_PREVENT_HISTORY = false;
  else push();
  if (globalThis.$KESTO_SIDEBAR_POPPING_STATE) return;
  globalThis.$KESTO_SIDEBAR_POPPING_STATE = true;
  window.addEventListener('popstate', goBack);
}

/** Closes the dialog on top, if there is one, and stays. */
function goBack({ state }: PopStateEvent): void {
  if (!state) return;
  const dialog = openDialogs().last();
  if (dialog.length) {
    push();
    dialog.find('.vrelModal-button-close').trigger('click');
  } else if (state.instanceId !== undefined) {
    globalThis.$KESTO_SIDEBAR_PREVENT_HISTORY = true;
    vrel.sidebar.click(state.instanceId);
    globalThis.$KESTO_SIDEBAR_PREVENT_HISTORY = false; // the entry may have gone
  }
}
