/** Names under which passwords, tokens, card data and one-time codes travel. */
const SECRET_NAMES =
  /(pass(word|phrase|code)?|pwd?|token|secret|key|auth|cv[vc]|security_?code)[-_]?\d?$|^cc_|card|^(darida|qrcode|oob|email_confirm)$/i;
const MASK = '***';

/** A value as JSON text without the secrets in it, however deep they lie. */
export function maskedJson(value: unknown): string {
  return JSON.stringify(value, (name, member) => {
    if (SECRET_NAMES.test(name) && member) return MASK;
    return typeof member === 'string' ? maskedText(member) : member;
  });
}

/** A text without the secrets in it, when it holds JSON, or a form as it stands in addresses and requests. */
export function maskedText(text: string): string {
  if (/^\s*[[{]/.test(text)) {
    try {
      return maskedJson(JSON.parse(text));
    } catch {
      // it only looked like JSON
    }
  }
  return text.replace(/([^?&=\s]{1,200})=([^&#\s]*)/g, (field, name, value) => {
    const plainName = decoded(name)
      .replace(/(\[\d*\])+$/, '')
      .replace(/\]$/, '');
    if (SECRET_NAMES.test(plainName.split('[').pop() ?? '')) return `${name}=${MASK}`;
    const plain = decoded(value);
    const masked = /^\s*[[{]/.test(plain) ? maskedText(plain) : plain;
    return masked === plain ? field : `${name}=${encodeURIComponent(masked)}`;
  });
}

function decoded(part: string): string {
  try {
    return decodeURIComponent(part.replace(/\+/g, ' '));
  } catch {
    return part;
  }
}
