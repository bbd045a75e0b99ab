const GAP = 12;

let watcher: MutationObserver | undefined;

/**
 * What is pressed next stands at the bottom: below a dialog's content, or pinned there with the class `in-reach`. Where
 * toasts would cover it, they float above. Whoever pins something calls this, too.
 */
export function keepOffButtons(): void {
  const wrappers = $('.kesto-toasts').css('margin-bottom', '').get();
  if (!wrappers.length) return;
  const fromTheLowest = nextButtons().sort((one, other) => other.top - one.top);
  for (const wrapper of wrappers) {
    const { left, top, bottom } = wrapper.getBoundingClientRect();
    let lift = 0;
    for (const area of fromTheLowest)
      if (left < area.right && top - lift < area.bottom && bottom - lift > area.top) lift = bottom - area.top + GAP;
    wrapper.style.marginBottom = lift ? `${lift}px` : '';
  }
  // A dialog may open or close while they are there.
  watcher ??= new MutationObserver(keepOffButtons);
  watcher.observe(document.body, { childList: true });
}

function nextButtons() {
  const dialog = $('.vrelModal[aria-hidden="false"]')[0] ?? null;
  const now = dialog?.getBoundingClientRect();
  // The dialog may still be sliding in.
  const [x, y] = now ? [dialog.offsetLeft - now.left, dialog.offsetTop - now.top] : [0, 0];
  return $('.vrelModal-wrap ~ *, .in-reach')
    .get()
    .filter((element) => element.closest('.vrelModal') === dialog && element.offsetHeight)
    .map((element) => element.getBoundingClientRect())
    .map(({ top, right, bottom }) => ({ top: top + y, right: right + x, bottom: bottom + y }));
}
