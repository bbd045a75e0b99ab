/** Ends what is under way, from within an expression too. */
export function abort(message: string): never {
  throw new Error(message);
}
