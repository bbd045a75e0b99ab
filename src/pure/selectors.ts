/** Selects by a `data-` attribute. Ids and keys come from outside, and may hold anything. */
export const withData = (name: string, value: unknown): string =>
  `[data-${name}="${$.escapeSelector(String(value ?? ''))}"]`;

export const withId = (id: unknown): string => withData('id', id);
