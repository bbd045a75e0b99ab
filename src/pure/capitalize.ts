/** The text with its first character in upper case. What is no text stays as it is. */
export function capitalize<T>(text: T): T {
  return typeof text === 'string' ? ((text.charAt(0).toUpperCase() + text.slice(1)) as T) : text;
}
