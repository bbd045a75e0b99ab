/** One language out of words that are kept by key and then by language. */
export function inLanguage(words: Record<string, Record<string, string>>, code: string): Record<string, string> {
  return Object.fromEntries(Object.entries(words).map(([key, texts]) => [key, texts[code]]));
}
