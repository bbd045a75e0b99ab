import { fetchAnew } from '../pure/fetch-anew';
import { own } from '../pure/own';
import { tabStore } from '../pure/plain-store';

const ATTEMPTS = 'library-attempts';
const RETRIES = 2;
/** Without a file arriving. Each attempt has twice as much: the line may only be slow. */
const PATIENCE = 20_000;

/**
 * A file of the library that fails, is another one than was built, or never comes, would leave the page empty for good.
 * The page is then loaded again, which asks only for what the browser hasn't kept; at last it says what is wrong.
 */
export function watchLibrary(languages: string[]): void {
  const attempts = Number(tabStore.get(ATTEMPTS));
  let timer: ReturnType<typeof setTimeout>;
  const patience = PATIENCE * 2 ** attempts;
  const wait = (): void => {
    clearTimeout(timer);
    timer = setTimeout(giveUp, patience);
  };
  const failed = ({ target }: Event): void => {
    // Deferred scripts, which may fail, are asked for across origins.
    if (target instanceof HTMLElement && target.matches('[integrity]:not([crossorigin])'))
      giveUp(target.getAttribute('src') ?? target.getAttribute('href'));
  };
  const end = (): void => {
    clearTimeout(timer);
    document.removeEventListener('load', wait, true);
    document.removeEventListener('error', failed, true);
    document.removeEventListener('DOMContentLoaded', arrived);
  };
  const arrived = (): void => {
    end();
    tabStore.delete(ATTEMPTS);
  };
  const giveUp = async (file?: string | null): Promise<void> => {
    end();
    window.stop(); // half a library must not start
    // A page that can't count its attempts would make them for ever.
    if (attempts >= RETRIES || !tabStore.set(ATTEMPTS, String(attempts + 1))) {
      showFailure(languages);
      return;
    }
    await new Promise((done) => setTimeout(done, 1000));
    if (file) await fetchAnew(file, patience).catch(() => {});
    location.reload();
  };
  wait();
  document.addEventListener('load', wait, true);
  document.addEventListener('error', failed, true);
  document.addEventListener('DOMContentLoaded', arrived);
}

/** The style sheets may be what is missing. */
function showFailure(languages: string[]): void {
  tabStore.delete(ATTEMPTS);
  const code = languages.find((code) => own(__FAILURE_WORDS__, code)) ?? 'en';
  const [message, reload] = __FAILURE_WORDS__[code];
  const body = document.createElement('body');
  body.lang = code;
  body.innerHTML = `<div role="alert" style="max-width:20em;margin:auto;padding:35vh 1em 0;text-align:center;font:1.125rem/1.4 system-ui,sans-serif">
    <p>${message}</p>
    <button type="button" style="padding:.8em 2em;border:0;border-radius:12px;background:var(--ink,#10181c);color:var(--ground,#fff);font:inherit;font-weight:650">${reload}</button>
  </div>`;
  body.querySelector('button')?.addEventListener('click', () => location.reload());
  document.body = body;
}
