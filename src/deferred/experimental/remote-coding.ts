import { storage } from '../../library/core/storage';
import { firebase } from '../../library/identity/firebase';
import { btn } from '../../library/ui/elements/button';
import { div, newElement } from '../../library/ui/elements/element';
import { modal } from '../../library/ui/modal';
import { HOSTS, pageAddresses } from '../../pure/deployment';
import { escapeHtml } from '../../pure/escape-html';
import { copyBtnWithText } from '../ui/copy';
import { redirectConsole } from './console';
import { isSigned } from './proofs';

const PATH = 'localUser.exp_rt_id';

/** Until the page is loaded again, it runs what the developer site sends, and shows its console in a dialog. */
export function startRemoteCoding(): void {
  modal.closeAll();
  const path = storage.get(PATH) || firebase.getUniqueRefLink();
  storage.set(PATH, path);

  const renew = (): void => {
    storage.delete(PATH);
    startRemoteCoding();
  };
  const text = `This is your unique listener. Copy it, open ${HOSTS.developerWeb}, choose "Real-time remote coding" there and enter the id.`;
  const content = div('experimental', [
    div('alert-desc', text),
    newElement('pre', escapeHtml(path)),
    div('text-right', [btn('button-f-red fleft', 'Create new id', renew), copyBtnWithText(path)]),
  ]);
  modal.new('Real-time Remote Coding', content, true);
  listen(path);
  redirectConsole();
}

function listen(path: string): void {
  let isNews = false;
  // Checks take their time, and code must run in the order in which it was sent.
  let last = Promise.resolve();
  new firebase.database().expose().get(path, 'on', 'value', (_key, value) => {
    console.warn('got data => ', value);
    if (isNews && value?.data) last = last.then(() => runIfSigned(path, String(value.data), value.signature));
    isNews = true;
  });
}

async function runIfSigned(path: string, code: string, signature: string): Promise<void> {
  const failed = (error: unknown): void => console.warn('error in retrieving remote code: ', error);
  if (await isSigned(path, code, signature, pageAddresses().experimental?.publicKey))
    vrel.try(() => runInPage(code), failed);
  else console.warn('The remote code is not signed by the developer site, and is not run.');
}

// biome-ignore lint/security/noGlobalEval: running what a developer writes is what this mode is for
export const runInPage = (code: string): unknown => globalThis.eval(code);
