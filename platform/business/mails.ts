import { randomBytes } from 'node:crypto';
import type { State } from '../state';
import { splitAddress } from './names';

/** Nothing is sent: a mail waits to be looked at. */
export interface Mail {
  /** In milliseconds. */
  time: number;
  to: string;
  subject: string;
  text: string;
  /** Opens the app with the code. */
  link?: string;
  code?: string;
}

export function sendMail({ mails }: State, mail: Omit<Mail, 'time'>): void {
  mails.push({ time: Date.now(), ...mail });
}

/** What a code is for, as the parameter of the link names it. */
export type Purpose = 'oob' | 'email_confirm';

const SUBJECTS = { oob: 'Choose a new password', email_confirm: 'Confirm your e-mail address' };

/** Mails a code that works once. */
export function mailCode(state: State, email: string, purpose: Purpose, to?: string): void {
  const { address, key } = splitAddress(email);
  const code = randomBytes(purpose === 'oob' ? 20 : 4).toString('hex');
  const query = new URLSearchParams({ [purpose]: code, email: address });
  const link = `http://${key}.localhost:${state.ports.app}/?${query}`;
  const text = `Open this link: ${link}\nOr type this code in the app: ${code}`;
  sendMail(state, { to: to || address, subject: SUBJECTS[purpose], text, link, code });
  state.codes.add(keyOf(email, purpose, code));
}

/** Whether this code was mailed for the address. It is used up now. */
export function useCode({ codes }: State, email: string, purpose: Purpose, code: string): boolean {
  return codes.delete(keyOf(email, purpose, code));
}

const keyOf = (...parts: string[]): string => parts.join(' ').toLowerCase();
