import { mailCode, type Purpose, useCode } from '../business/mails';
import type { Account } from '../hosted/accounts';
import { Failure } from '../hosted/failure';
import type { Call } from '../server/call';
import { wrongGuess } from '../server/guesses';
import type { Route } from '../server/route';

const SHORTEST = 6;

/** Forgotten passwords and unconfirmed addresses: the main servers mail a code, and take it back. */
export const passwordRoutes: Route[] = [
  ['POST', 'MAIN', 'api/v4/AppUser/ResetPassword', (call) => sendCode(call, 'oob')],
  ['POST', 'MAIN', 'api/v4/AppUser/SetPassword', setPassword],
  ['POST', 'MAIN', 'api/v4/AppUser/SendConfirmationEmail', (call) => sendCode(call, 'email_confirm')],
  ['POST', 'MAIN', 'api/v4/AppUser/ConfirmEmail', confirmEmail],
];

function sendCode(call: Call, purpose: Purpose): object {
  const { email = '' } = accountOf(call);
  mailCode(call.state, email, purpose, call.form.text('profile_email'));
  return {};
}

async function setPassword(call: Call): Promise<object> {
  const { uid } = accountOf(call);
  const password = call.form.text('pass');
  if (password.length < SHORTEST) throw new Failure(400, `A password has at least ${SHORTEST} characters`);
  await takeCode(call, 'oob');
  call.state.hosted.accounts.update(uid, { password });
  return {};
}

async function confirmEmail(call: Call): Promise<object> {
  const { uid } = accountOf(call);
  await takeCode(call, 'email_confirm');
  call.state.hosted.accounts.update(uid, { emailVerified: true });
  return {};
}

function accountOf({ state, form }: Call): Account {
  const account = state.hosted.accounts.findByEmail(form.text('email'));
  if (!account) throw new Failure(404, 'Nobody is registered with this address');
  return account;
}

async function takeCode(call: Call, purpose: Purpose): Promise<void> {
  if (useCode(call.state, call.form.text('email'), purpose, call.form.text(purpose))) return;
  await wrongGuess(call);
  throw new Failure(403, 'This code is wrong or was used already');
}
