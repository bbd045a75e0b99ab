import type { AccessCode } from '../../types/addresses';

/** The code is short, so its digest is a slow one. */
export async function isAccessCode(typed: string, { salt, iterations, digest }: AccessCode): Promise<boolean> {
  try {
    const key = await crypto.subtle.importKey('raw', bytesOf(typed), 'PBKDF2', false, ['deriveBits']);
    const recipe = { name: 'PBKDF2', hash: 'SHA-256', salt: bytesOf(salt), iterations };
    const bits = new Uint8Array(await crypto.subtle.deriveBits(recipe, key, 256));
    return btoa(String.fromCharCode(...bits)) === digest;
  } catch (error) {
    console.warn('The access code cannot be checked.', error);
    return false;
  }
}

/** Anybody may write to a listener's path. The signature covers it too: code for one device is good for no other. */
export async function isSigned(path: string, code: string, signature: string, publicKey?: string): Promise<boolean> {
  if (!publicKey) return false;
  try {
    const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' };
    const key = await crypto.subtle.importKey('spki', fromBase64(publicKey), curve, false, ['verify']);
    return await crypto.subtle.verify(curve, key, fromBase64(signature), bytesOf(`${path}\n${code}`));
  } catch {
    return false; // what can't be read proves nothing
  }
}

const bytesOf = (text: string) => new TextEncoder().encode(text);
const fromBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
