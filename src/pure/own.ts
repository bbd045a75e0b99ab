/** Whether the object itself has the member. Names from outside must not find what every object inherits. */
export function hasOwn(object: unknown, name: PropertyKey): boolean {
  // biome-ignore lint/suspicious/noPrototypeBuiltins: older web views lack `Object.hasOwn`
  return object !== undefined && object !== null && Object.prototype.hasOwnProperty.call(object, name);
}

/** The object's own member of that name, if it has one. */
export function own<T>(object: Record<string, T> | undefined | null, name: PropertyKey): T | undefined {
  return hasOwn(object, name) ? object?.[name as string] : undefined;
}
