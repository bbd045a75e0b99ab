/** These don't tell what they held when they were drawn. */
const CHOICES = 'select, [type="checkbox"], [type="radio"], [role="switch"], [contenteditable]';
/** What filters a table or a designed view is nothing to lose, and may stand there all day. */
const FILTERS = '.kesto-qable-frame *, [data-element$="_search"] *';

/** The choices that people have been at. */
const touched = new WeakSet<Element>();

/** To be called before anybody can choose something. */
export function noteChoices(): void {
  for (const event of ['input', 'click']) document.addEventListener(event, noteChoice, true);
}

function noteChoice({ target }: Event): void {
  const choice = (target as Element).closest?.(CHOICES);
  if (choice) touched.add(choice);
}

/** For a new start of the page that can wait: nobody loses anything by it. */
export const whenNothingIsOpen = (step: () => void): void => waitWhile(isAnythingOpen, step);

/** For one that the servers ask for: people lose at most their place. */
export const whenNothingIsTyped = (step: () => void): void => waitWhile(isAnythingTyped, step);

function waitWhile(isBusy: () => boolean, step: () => void): void {
  onStopDisturbing(() => (isBusy() ? waitWhile(isBusy, step) : step()), false, true);
}

/** Beside what covers the page: where a guest or staff have gone, and what they have typed or chosen there. */
function isAnythingOpen(): boolean {
  return (
    $('#slider > .swiper-wrapper > .swiper-slide-active').index() > 0 ||
    $('.back-button').is(':visible') ||
    isAnythingTyped()
  );
}

function isAnythingTyped(): boolean {
  return (
    loader.isShown() ||
    !!globalThis.$KESTO_UNSAVED_CHANGES ||
    $(`input, textarea, ${CHOICES}`).not(FILTERS).filter(':visible').get().some(isChanged)
  );
}

function isChanged(field: HTMLElement): boolean {
  const { value, defaultValue = value } = field as HTMLInputElement;
  return value !== defaultValue || touched.has(field);
}
