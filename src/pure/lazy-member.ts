/** Gives an object a member that is made at its first use, and is a plain one from then on. `undefined` means: not yet. */
export function lazyMember(owner: object, name: string, make: () => unknown, enumerable = true): void {
  const set = (value: unknown): void => {
    Object.defineProperty(owner, name, { value, writable: true, enumerable: true, configurable: true });
  };
  const get = (): unknown => {
    const value = make();
    if (value !== undefined) set(value);
    return value;
  };
  Object.defineProperty(owner, name, { get, set, enumerable, configurable: true });
}
