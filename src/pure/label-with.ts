/** An interface text with values put in for its tokens. What goes into markup takes `labelHtml`. */
export const labelWith = (key: string, replacements: Record<string, unknown>): string =>
  label(key, null, false, replacements);
