const LOGIN_PARAMETERS = ['lac', 'h', 'r', 'n', 'p', 'las', 's', 'darida'];

/** Takes out of the page's address what logs somebody in. After a logout the page would do so again when it reloads. */
export function forgetLoginAddress(): void {
  for (const name of LOGIN_PARAMETERS) removeUrlParameter(name);
}
