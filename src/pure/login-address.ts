const LOGIN_PARAMETERS = ['lac', 'h', 'r', 'n', 'p', 'las', 's', 'darida'];

/** Takes out of the page's address what logs somebody in. After a logout the page would do so again when it reloads. */
export function forgetLoginAddress(): void {
  for (const name of LOGIN_PARAMETERS) removeUrlParameter(name);
}

/** The parameters of a login link, by the field of the login form that each one stands for. */
export const LOGIN_LINK = { hotel: 'h', room: 'r', name: 'n', password: 'p' };

/** What a scanned login link holds. Nothing when the text is no address. */
export function readLoginLink(text: string): Record<keyof typeof LOGIN_LINK, string | null> | undefined {
  try {
    const { searchParams: link } = new URL(text);
    return { hotel: link.get('h'), room: link.get('r'), name: link.get('n'), password: link.get('p') };
  } catch {
    return undefined;
  }
}
