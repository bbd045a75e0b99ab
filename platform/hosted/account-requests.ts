/*
 * Answers the account requests of a client by running the action that the URL names on the shared
 * accounts. An action checks the values of the body, finds its account by address, identity or
 * token, and changes or reads it. Those that sign a customer in end in one common reply, which
 * notes the login and carries a new ID token and refresh token. Later requests show the ID token
 * to say whose account they mean, and a separate request trades the refresh token for a new one.
 */
import { type Account, type Accounts, validEmail } from './accounts';
import { Failure } from './failure';
import { type Exchange, jsonRecord } from './http';
import { identityFrom } from './identity';
import { makeToken, readToken, TOKEN_SECONDS } from './tokens';

type Body = Record<string, any>;

/** Refusals are the words of the protocol: the client makes its own codes of them. */
const ACTIONS: Record<string, (body: Body, accounts: Accounts) => unknown> = {
  /** Registers a customer. With an ID token it gives a password to the one who is signed in already. */
  signUp({ idToken, email, password }, accounts) {
    const values = { email: text(email, 'MISSING_EMAIL'), password: text(password, 'MISSING_PASSWORD') };
    // The update keeps the uid and the linked identities, so whatever is stored under that uid
    // stays with the customer.
    const account = idToken ? accounts.update(holder(idToken, accounts).uid, values) : accounts.create(values);
    return signedIn(account, 'password', accounts);
  },

  signInWithPassword({ email, password }, accounts) {
    // An address without "@" is refused here as INVALID_EMAIL, before the search could answer
    // EMAIL_NOT_FOUND.
    const account = accounts.findByEmail(validEmail(text(email, 'INVALID_EMAIL')));
    if (!account) throw new Failure(400, 'EMAIL_NOT_FOUND');
    // An account without a password holds undefined, which equals no text, so it can't be entered
    // this way.
    if (account.password !== text(password, 'MISSING_PASSWORD')) throw new Failure(400, 'INVALID_PASSWORD');
    return signedIn(account, 'password', accounts);
  },

  signInWithCustomToken({ token }, accounts) {
    const { uid } = readToken(token);
    if (typeof uid !== 'string' || !uid) throw new Failure(400, 'INVALID_CUSTOM_TOKEN');
    const known = accounts.find(uid);
    // The uid from the token replaces the one that create would make up, so the new account has
    // the name that the token gave it.
    return { ...signedIn(known ?? accounts.create({ uid }), 'custom', accounts), isNewUser: !known };
  },

  /** Signs in with an account of another provider, or links it to the customer who is signed in. */
  signInWithIdp({ idToken, postBody, requestUri }, accounts) {
    const { identity, credential } = identityFrom(postBody, requestUri);
    const { providerId, email, displayName, photoUrl } = identity;
    const known = accounts.findByIdentity(identity);
    const reply = (account: Account) => ({
      ...signedIn(account, providerId, accounts),
      ...credential,
      isNewUser: !known && !idToken,
    });
    if (idToken) {
      const { uid, identities } = holder(idToken, accounts);
      // An identity belongs to one account at most. Linking it again to its own account passes and
      // just replaces the entry.
      if (known && known.uid !== uid) throw new Failure(400, 'FEDERATED_USER_ID_ALREADY_LINKED');
      // One identity per provider: with Google g-1 and Facebook f-1 linked, adding Google g-2
      // leaves Facebook f-1 and Google g-2.
      const others = identities.filter((other) => other.providerId !== providerId);
      return reply(accounts.update(uid, { identities: [...others, identity] }));
    }
    if (known) return reply(known);
    // This comes after the check for a known identity, whose own account may well hold this
    // address. The reply has no tokens: nobody is signed in, and the client reports that the
    // address belongs to an account with another way to sign in.
    if (email && accounts.findByEmail(email)) return { needConfirmation: true, email, ...credential };
    return reply(
      accounts.create({ email, emailVerified: true, displayName, photoURL: photoUrl, identities: [identity] }),
    );
  },

  lookup({ idToken }, accounts) {
    const account = holder(idToken, accounts);
    const { email, displayName, photoURL: photoUrl, identities } = account;
    // The password is listed in the shape of an identity, with the address as its id, though it
    // isn't stored among the identities.
    const own = { providerId: 'password', rawId: email, email, displayName, photoUrl };
    return {
      users: [
        {
          localId: account.uid,
          email,
          emailVerified: account.emailVerified,
          displayName,
          photoUrl,
          createdAt: String(account.createdAt),
          lastLoginAt: String(account.lastLoginAt),
          providerUserInfo: account.password === undefined ? identities : [own, ...identities],
        },
      ],
    };
  },

  update({ idToken, displayName, photoUrl, email, password }, accounts) {
    const { uid } = holder(idToken, accounts);
    // A value that is left out stays as it was, while null empties the name or the photo. A new
    // address counts as unverified until something else sets it.
    const values: Partial<Account> = {};
    if (displayName !== undefined) values.displayName = String(displayName ?? '');
    if (photoUrl !== undefined) values.photoURL = String(photoUrl ?? '');
    if (email !== undefined) Object.assign(values, { email: text(email, 'INVALID_EMAIL'), emailVerified: false });
    if (password !== undefined) values.password = text(password, 'MISSING_PASSWORD');
    const account = accounts.update(uid, values);
    return {
      ...signedIn(account, 'password', accounts),
      displayName: account.displayName,
      photoUrl: account.photoURL,
      emailVerified: account.emailVerified,
    };
  },

  delete({ idToken }, accounts) {
    // An ID token still verifies after the deletion, but holder then finds no account, so a second
    // deletion fails with USER_NOT_FOUND.
    accounts.delete(holder(idToken, accounts).uid);
    return {};
  },

  /** How a customer with this address may sign in. */
  createAuthUri({ identifier }, accounts) {
    const account = accounts.findByEmail(validEmail(text(identifier, 'INVALID_IDENTIFIER')));
    const methods = account?.identities.map(({ providerId }) => providerId) ?? [];
    return {
      registered: !!account,
      signinMethods: account?.password === undefined ? methods : ['password', ...methods],
    };
  },
};

export function accountRequest({ url, body }: Exchange, accounts: Accounts): unknown {
  const action = url.pathname.split('accounts:')[1];
  // The name comes from the URL, as "signUp" does from "accounts:signUp". Asking for own keys
  // keeps inherited ones such as "toString" from being called.
  if (!Object.hasOwn(ACTIONS, action)) throw new Failure(404, `Unknown action "${action}"`);
  return ACTIONS[action](jsonRecord(body), accounts);
}

/** A new ID token for a client that shows its refresh token. */
export function refreshRequest({ body }: Exchange, accounts: Accounts): unknown {
  // This body is a form, not JSON as in the other requests.
  const refreshToken = new URLSearchParams(body.toString()).get('refresh_token');
  // An ID token names its customer in user_id and a refresh token in refresh_uid, so neither
  // passes for the other.
  const { refresh_uid: uid, provider } = readToken(refreshToken);
  if (!uid) throw new Failure(400, 'TOKEN_EXPIRED');
  const account = accounts.find(uid);
  if (!account) throw new Failure(400, 'USER_NOT_FOUND');
  const idToken = makeIdToken(account, provider);
  return {
    id_token: idToken,
    access_token: idToken,
    refresh_token: refreshToken,
    expires_in: String(TOKEN_SECONDS),
    user_id: uid,
    token_type: 'Bearer',
  };
}

function signedIn({ uid }: Account, provider: string, accounts: Accounts): object {
  // Takes just the uid and goes on with the account that update returns, so the tokens show what
  // is stored now.
  const account = accounts.update(uid, { lastLoginAt: Date.now() });
  return {
    localId: uid,
    email: account.email,
    idToken: makeIdToken(account, provider),
    refreshToken: makeToken({ refresh_uid: uid, provider }, 10 * 365 * 86400),
    expiresIn: String(TOKEN_SECONDS),
  };
}

function makeIdToken({ uid, email, emailVerified }: Account, provider: string): string {
  // The address and its verification are fixed in the token when it is made. A later change shows
  // in the next token.
  return makeToken({
    sub: uid,
    user_id: uid,
    email,
    email_verified: emailVerified,
    firebase: { sign_in_provider: provider },
  });
}

/**
 * Turns an ID token into its account. A token that doesn't verify and a token whose account is
 * gone are refused with different words.
 */
function holder(idToken: unknown, accounts: Accounts): Account {
  const uid = accounts.verify(idToken);
  if (!uid) throw new Failure(400, 'TOKEN_EXPIRED');
  const account = accounts.find(uid);
  if (!account) throw new Failure(400, 'USER_NOT_FOUND');
  return account;
}

/**
 * Values of the body have no checked type, so an empty text, a number and a missing value all end
 * in the refusal that the caller names.
 */
function text(value: unknown, refusal: string): string {
  if (typeof value !== 'string' || !value) throw new Failure(400, refusal);
  return value;
}
