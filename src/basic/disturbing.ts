import { random } from './random';

/** What covers the screen while it is on the page. */
const COVERS = [
  'body > .PopUp',
  'body > .popup-classic',
  'body > .subheader',
  'body[data-platform="mobile"] .main.splashed',
  '.slideUp',
];
const MODAL = 'body > .vrelModal[aria-hidden="false"]';
/** One that only a reload ends must not hold it back. */
const TOAST = '.kesto-toaster:not(.awaits-reload)';

/** Whether something covers the screen, so that a notice would get in the way. */
export function disturbing(ignoreSocialBarModals = false, ignoreToasts = false): boolean {
  const covers = [...COVERS, ignoreSocialBarModals === true ? `${MODAL}:not([data-social-bar])` : MODAL];
  if (ignoreToasts !== true) covers.push(TOAST);
  return (
    globalThis.$isDisturbing === true ||
    document.querySelector(covers.join()) !== null ||
    globalThis.login?.loggin_in === true
  );
}

interface Waiting {
  work: () => void;
  isFree: () => boolean;
  from: number;
}

const CHECK_EVERY = 500;
let waiting: Waiting[] = [];
let timer: ReturnType<typeof setInterval> | undefined;

/** Runs the work as soon as nothing covers the screen, though never at once: within one to two seconds. */
export function onStopDisturbing(work: () => void, ignoreSocialBarModals = false, ignoreToasts = false): void {
  waiting.push({
    work,
    isFree: () => !disturbing(ignoreSocialBarModals, ignoreToasts),
    from: Date.now() + random.maxNumber(1000, 2000 - CHECK_EVERY),
  });
  timer ??= setInterval(check, CHECK_EVERY);
}

/** One timer serves all work. What runs first may cover the screen again, and then the rest goes on waiting. */
function check(): void {
  for (const entry of [...waiting]) {
    if (Date.now() < entry.from || !entry.isFree()) continue;
    waiting = waiting.filter((other) => other !== entry);
    entry.work();
  }
  if (waiting.length) return;
  clearInterval(timer);
  timer = undefined;
}
