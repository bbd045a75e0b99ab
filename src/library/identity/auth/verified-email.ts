/** The hosted service's user can't be written to, and learns of a confirmation only when it is loaded again. */
const learned = new WeakMap<object, boolean>();

/** Whether the customer has confirmed their mail address. Ask here, never `user.emailVerified`. */
export function isEmailVerified(): boolean {
  const { user } = vrel.firebase.auth;
  return !!user && (learned.get(user) ?? user.emailVerified === true);
}

/** After a confirmation, or a change of the address. It holds for the current customer alone. */
export function setEmailVerified(isVerified: boolean): void {
  const { user } = vrel.firebase.auth;
  if (user) learned.set(user, isVerified);
}
