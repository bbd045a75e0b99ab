/** The parameters of a login link, by the field of the login form that each one stands for. */
export const LOGIN_LINK = { hotel: 'h', room: 'r', name: 'n', password: 'p' };

/**
 * Takes a login link out of the page's address: its password would go out with each request. What is left of the link
 * must not be read as another one, so it goes as a whole.
 */
export function forgetLoginLink(): void {
  for (const name of ['lac', 'preview', ...Object.values(LOGIN_LINK)]) removeUrlParameter(name);
}

/** Takes out of the page's address all that logs somebody in. After a logout the page would do so again when it reloads. */
export function forgetLoginAddress(): void {
  forgetLoginLink();
  for (const name of ['las', 's', 'darida']) removeUrlParameter(name);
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
