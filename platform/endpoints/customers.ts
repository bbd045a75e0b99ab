import { createHash } from 'node:crypto';
import { TEMPORARY } from '../../src/pure/rows/customer';
import {
  addProfile,
  addTemporaryCustomer,
  deleteCustomer,
  passwordOf,
  profileOf,
  serverToken,
  updateProfile,
} from '../business/customers';
import { packageId, signInAddress } from '../business/names';
import { moveOrders } from '../business/orders';
import { Failure } from '../hosted/failure';
import { readToken } from '../hosted/tokens';
import { appOf, type Call } from '../server/call';
import { customerOf } from '../server/caller';
import { wrongGuess } from '../server/guesses';
import type { Route } from '../server/route';

/** Customers as their app's cloud host knows them. Their accounts belong to the hosted service. */
export const customerRoutes: Route[] = [
  ['POST', 'CLOUD', 'api/AppUser/CreateTemporaryUser', createTemporary],
  ['POST', 'CLOUD', 'api/__TOKENIZER__/AppUser/Get', giveServerToken],
  ['POST', 'CLOUD', 'api/AppUser/Insert', insert],
  ['POST', 'CLOUD', 'api/AppUser/Update', update],
  ['POST', 'CLOUD', 'api/AppUser/Verify', verify],
  ['POST', 'CLOUD', 'api/AppUser/Migrate', migrate],
  ['POST', 'CLOUD', 'api/AppUser/Delete', remove],
  ['POST', 'CLOUD', 'api/kestoin/social_auth_apple/cloud/jwt', appleAccount],
  // Nobody looks at these counts here.
  ['POST', 'CLOUD', 'api/Statistics/Add', () => {}],
];

function createTemporary({ state, form }: Call): object {
  const [username, password] = [form.text('username'), form.text('pw')];
  if (!username.startsWith(TEMPORARY) || !password) return { error: true, errorMsg: 'Invalid name or password' };
  const uid = addTemporaryCustomer(state, username, password);
  return { uid, token: serverToken(uid) };
}

/** Trades a fresh ID token of the hosted service for the token that all cloud hosts take. */
function giveServerToken({ state, form }: Call): object {
  const [uid, idToken] = [form.text('uid'), form.text('token')];
  if (readToken(idToken).iat > Date.now() / 1000) return { result: 'This token has been issued in the future' };
  if (state.hosted.accounts.verify(idToken) !== uid || !state.hosted.accounts.find(uid))
    throw new Failure(401, 'Please sign in again');
  state.deletedCustomers.delete(uid);
  return { token: serverToken(uid) };
}

function insert(call: Call): object {
  addProfile(call.state, customerOf(call));
  return {};
}

function update(call: Call): object {
  const uid = customerOf(call);
  const { $segments, ...values } = call.form.record('data');
  const { segments } = profileOf(call.state, uid);
  updateProfile(call.state, uid, $segments ? { ...values, segments: { ...segments, ...$segments } } : values);
  return {};
}

async function verify(call: Call): Promise<object> {
  const isRight = call.form.text('pass') === passwordOf(call.state, customerOf(call));
  if (!isRight) await wrongGuess(call);
  return { error: !isRight };
}

/** Gives the orders of a temporary customer to the account which that person has made or found again. */
function migrate(call: Call): object {
  const { state, form } = call;
  const app = appOf(call);
  const [customer, temporary, key] = [customerOf(call), form.text('uid'), form.text('key')];
  if (key && state.migrations.get(temporary) === customer + key) return {};
  const migration = `temp_user_data/orders/${temporary}/migration`;
  if (!key || !temporary || state.hosted.database.read(`${migration}/key`) !== key)
    throw new Failure(403, 'The orders can’t be moved');
  moveOrders(state, app, temporary, customer);
  state.hosted.database.write(migration, null);
  state.migrations.set(temporary, customer + key);
  return {};
}

function remove(call: Call): object {
  deleteCustomer(call.state, customerOf(call));
  return {};
}

/** The account that belongs to an Apple user. The client makes it when it is missing. */
function appleAccount({ state, form, app }: Call): object {
  const { sub, email } = readToken(form.text('key'));
  if (!app || !email || !sub || sub !== form.text('u') || form.text('m') !== packageId(app)) return {};
  const password = createHash('sha256').update(`password of ${sub}`).digest('hex').slice(0, 20);
  const account = state.hosted.accounts.findByEmail(signInAddress(app, email));
  // Whoever has chosen a password of their own signs in with that.
  return account && account.password !== password ? {} : { e: email, p: password };
}
