const SECRET =
  /token|^authorization$|^auth$|^qk-auth|pass|^pw$|^cookie$|^(darida|qrcode|oob|email_confirm|postbody)$|card|^cv[cv]|^iban$/i;
/** Short names that mean other things too when they hold a record or a number. */
const SECRET_TEXT = /^(p|las|u2?)$/;
/** Migration keys and identity tokens are long, the names of options are not. */
const isKey = (name: string, text: string): boolean => name === 'key' && text.length > 30;
/** Page addresses may hold login codes. */
const PAGE_ADDRESS = /^(x-kesto-ref|referer)$/;
const CARD_NUMBER = /\b\d(?:[ -]?\d){13,18}\b/g;

/** The same record without tokens, passwords and card data. */
export function masked<T extends object>(record: T): T {
  const entries = Object.entries(record).map(([name, value]) => [name, mask(name, value)]);
  return (Array.isArray(record) ? entries.map(([, value]) => value) : Object.fromEntries(entries)) as T;
}

function mask(name: string, value: unknown): unknown {
  if (value === '' || value === null || typeof value === 'boolean') return value;
  if (SECRET.test(name)) return '***';
  if (typeof value === 'object') return masked(value);
  if (typeof value !== 'string') return value;
  if (SECRET_TEXT.test(name) || isKey(name, value)) return '***';
  if (PAGE_ADDRESS.test(name)) return value.split('?')[0];
  return maskedJson(value).replace(CARD_NUMBER, '***');
}

/** Many fields are records written as JSON. A text without secrets stays as it is. */
function maskedJson(text: string): string {
  if (!/^[[{]/.test(text)) return text;
  try {
    const value = JSON.parse(text);
    const result = JSON.stringify(masked(value));
    return result === JSON.stringify(value) ? text : result;
  } catch {
    return text;
  }
}
