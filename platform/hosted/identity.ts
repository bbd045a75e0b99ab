import type { Identity } from './accounts';
import { Failure } from './failure';
import { jsonRecord } from './http';
import { readToken } from './tokens';

/**
 * Who a person is at another provider. The client sends the provider's answer as a form, or as the address to which a
 * redirect sign-in returned. Its token says who it is: a JSON web token, the claims of one as JSON, or simply an id.
 */
export function identityFrom(postBody: unknown, requestUri: unknown): { identity: Identity; credential: object } {
  const fields = new URLSearchParams(String(postBody || requestUri).replace(/^.*\?/, ''));
  const [providerId, idToken] = [fields.get('providerId'), fields.get('id_token')];
  const token = idToken ?? fields.get('access_token');
  if (!providerId || !token) throw new Failure(400, 'INVALID_IDP_RESPONSE : Provider or token is missing');
  const claims = token.startsWith('{') ? jsonRecord(token) : readToken(token);
  const claim = (name: string) => (typeof claims[name] === 'string' ? claims[name] : undefined);
  return {
    identity: {
      providerId,
      rawId: claim('sub') ?? token,
      email: claim('email'),
      displayName: claim('name'),
      photoUrl: claim('picture'),
    },
    credential: {
      providerId,
      oauthIdToken: idToken,
      oauthAccessToken: fields.get('access_token'),
      oauthTokenSecret: fields.get('oauth_token_secret'),
    },
  };
}
