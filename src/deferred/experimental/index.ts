import { storage } from '../../library/core/storage';
import { btn } from '../../library/ui/elements/button';
import { input } from '../../library/ui/elements/controls/input';
import { div } from '../../library/ui/elements/element';
import { modal } from '../../library/ui/modal';
import { isClosed } from '../../library/ui/modal/stack';
import { popup } from '../../library/ui/popup';
import { pageAddresses } from '../../pure/deployment';
import { isAccessCode } from './proofs';
import { chooseTool } from './tools';

const WAS_ENTERED = 'localUser.exp_pwd';
/** Stands in the field for the code, which the page doesn't know. */
const MASK = '•'.repeat(9);

/** The hidden mode of developers and testers. Without an access code among the addresses there is none. */
export function beta(): void {
  const code = pageAddresses().experimental?.accessCode;
  if (!code) return;
  const isKnown = !!storage.get(WAS_ENTERED);
  const attributes = { id: 'beta-pass', 'aria-label': label('password'), autocomplete: 'off' };
  const field = input('beta-pass', 'password', isKnown && MASK, attributes, null, 'mobile-centered');
  let isChecking = false;

  const enter = async (): Promise<void> => {
    if (isChecking) return;
    isChecking = true;
    const typed = String(field.val());
    const isRight = (isKnown && typed === MASK) || (await isAccessCode(typed, code));
    isChecking = false;
    // The check takes a moment, in which the dialog may have been left.
    if (!dialog[0].isConnected || isClosed(dialog)) return;
    if (!isRight) {
      popup.classic('Wrong Password', 'The experimental mode is for testing only. Thanks for understanding.', true);
      return;
    }
    storage.set(WAS_ENTERED, 1);
    dialog.close();
    chooseTool();
  };
  const content = div('experimental', [
    div('alert-desc launch', 'Experimental Mode - Enter password to continue'),
    field,
  ]);
  const dialog = modal.new('Experimental Mode', content, true, [btn('button-green', label('continue'), enter)]);
}
