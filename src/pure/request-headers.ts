import { deviceMarker } from './device-marker';
import { withoutSecrets } from './mask-secrets';

/** What every request tells the servers, whoever is calling. */
export function commonHeaders(zone: string): Record<string, unknown> {
  return {
    'cache-control': 'no-cache',
    'x-qk-lang': languages.activeLang,
    'x-qk-tz': zone,
    'x-kesto-bp': deviceMarker(),
    'x-kesto-ref': withoutSecrets(location.href.split('#')[0]),
  };
}

/** The session of older stations. */
export function stationKeys(): Record<string, unknown> {
  const { auth } = vrel.firebase;
  return {
    'qk-auth': vrel.cookie.get('qk_auth'),
    'qk-auth2': vrel.cookie.get('qk_auth2'),
    'qk-auth3': vrel.cookie.get('qk_auth3'),
    'qk-mail': auth.isRealUser() ? auth.user?.email : '',
    stationUniqueIdentifier: vrel.tokenizer.createRandomId(),
  };
}

/** The session of staff and of checked-in guests. */
export function loginTokens(): Record<string, unknown> {
  return {
    'x-kesto-token1': vrel.cookie.get('x-kesto-token1'),
    'x-kesto-token2': vrel.cookie.get('x-kesto-token2'),
    stationUniqueIdentifier: vrel.tokenizer.createRandomId(),
  };
}

/** Headers as they can be sent: a single letter outside Latin-1 would keep the whole request from leaving. */
export function sendable(headers: Record<string, unknown>): Record<string, string> {
  const texts = Object.entries(headers).map(([name, value]) => [
    name,
    String(value ?? '').replace(/[^\x20-\xff]/gu, encodeURIComponent),
  ]);
  return Object.fromEntries(texts);
}
