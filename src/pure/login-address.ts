import { isPresent } from './url-parameter';

/** The parameters of a login link, by the field of the login form that each one stands for. */
export const LOGIN_LINK = { hotel: 'h', room: 'r', name: 'n', password: 'p' };

/**
 * Takes out of the page's address all that logs somebody in: passwords and codes would go out with each request, and after
 * a logout the page would log in again when it reloads. What is left of a link must not be read as another one, so it goes
 * as a whole. An address that logs nobody in may use its letters for something else.
 */
export function forgetLoginAddress(): void {
  removeUrlParameter('preview'); // a start with it is a guest's, whoever is logged in
  const link = Object.values(LOGIN_LINK);
  if (!['lac', 'las', 'darida'].some(isPresent) && !link.every(isPresent)) return;
  for (const name of ['lac', 'las', 's', 'darida', ...link]) removeUrlParameter(name);
}

/** What a scanned login link holds. Nothing when the text is no address. */
export function readLoginLink(text: string): Record<keyof typeof LOGIN_LINK, string | null> | undefined {
  try {
    const { searchParams: link } = new URL(text);
    return { hotel: link.get('h'), room: link.get('r'), name: link.get('n'), password: link.get('p') };
  } catch {
    return undefined;
  }
}
