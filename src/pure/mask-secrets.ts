/** Values of the page's address that log somebody in, or work once. Nobody else may learn them. */
const SECRET_PARAMETERS = ['p', 'las', 'lac', 'darida', 'qrcode', 'oob', 'email_confirm'];

/** Names under which passwords, tokens, card data and one-time codes travel. */
const SECRET_NAMES = /(pass(word|phrase|code)?|pwd?|token|secret|key|auth|cv[vc]|security_?code)[-_]?\d?$|^cc_|card/i;
const CARD_NUMBER = /\b\d(?:[ -]?\d){13,18}\b/g;
const FORM_FIELD = /(^|[?&\s"'>])([^?&=\s]{1,200})=([^&#\s]*)/g;
const MASK = '***';

/** A value as JSON text without the secrets in it, however deep they lie. */
export function maskedJson(value: unknown): string {
  return JSON.stringify(value, (name, member) => {
    if (isSecret(name) && member) return MASK;
    return typeof member === 'string' ? maskedText(member) : member;
  });
}

/** A text without the secrets in it, when it holds JSON, or a form as it stands in addresses and requests. */
export function maskedText(text: string): string {
  if (isLikeJson(text)) {
    try {
      return maskedJson(JSON.parse(text));
    } catch {
      // it only looked like JSON
    }
  }
  return withoutCards(text).replace(FORM_FIELD, (field, start, name, value) => {
    // Nested values travel as `order[card][no]`.
    const parts = decoded(name).split(/[[\]]+/);
    if (parts.some(isSecret)) return `${start}${name}=${MASK}`;
    const plain = decoded(value);
    const masked = isLikeJson(plain) ? maskedText(plain) : withoutCards(plain);
    return masked === plain ? field : `${start}${name}=${encodeURIComponent(masked)}`;
  });
}

/** An address whose secret parameters have lost their values. */
export function withoutSecrets(address: string): string {
  return address.replace(/([?&])([^=&#]*)=[^&#]*/g, (parameter, start, name) =>
    isSecret(decoded(name)) ? `${start}${name}=` : parameter,
  );
}

export const isSecret = (name: string): boolean =>
  SECRET_PARAMETERS.includes(name.toLowerCase()) || SECRET_NAMES.test(name);
const isLikeJson = (text: string): boolean => /^\s*[[{]/.test(text);
const withoutCards = (text: string): string => text.replace(CARD_NUMBER, MASK);

function decoded(part: string): string {
  try {
    return decodeURIComponent(part.replace(/\+/g, ' '));
  } catch {
    return part;
  }
}
