export const TOKEN_SECONDS = 3600;

/** An unsigned JSON web token: the official client takes it from a service on this machine. */
export function makeToken(claims: Record<string, unknown>, seconds = TOKEN_SECONDS): string {
  const iat = Math.floor(Date.now() / 1000);
  const parts = [
    { alg: 'none', typ: 'JWT' },
    { aud: 'demo-local', iat, exp: iat + seconds, ...claims },
  ];
  return `${parts.map((part) => Buffer.from(JSON.stringify(part)).toString('base64url')).join('.')}.`;
}

/** What a token says while it holds; one without an end holds for ever. */
export function readToken(token: unknown): Record<string, any> {
  try {
    const claims = JSON.parse(Buffer.from(String(token).split('.')[1], 'base64url').toString());
    return claims.exp * 1000 <= Date.now() ? {} : Object(claims);
  } catch {
    return {};
  }
}
