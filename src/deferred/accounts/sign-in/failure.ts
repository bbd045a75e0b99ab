import { popup } from '../../../library/ui/popup';

/** How the hosted service refuses. */
export interface Failure {
  code?: string;
  message?: string;
}

/** The text key that says what went wrong. The service has more codes than people need words for. */
export function textOfFailure(failure?: Failure): string {
  // A service that hides which addresses exist says this for an unknown address and for a wrong password.
  const key = failure?.code === 'auth/invalid-credential' ? 'login_failed' : failure?.code;
  return key && label(key) !== key ? key : 'unknown_error';
}

/** Tells the customer, and stops the loader. */
export function showSignInFailure(failure?: Failure): void {
  popup.unknown_error(textOfFailure(failure));
}
