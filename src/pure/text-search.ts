/** Whether `search` occurs in a text, or is an element of a list. Odd input gives false. */
export function contains(text: unknown, search: any, wordmatch = false, caseless = false): boolean {
  if (text === undefined || text === null || text === false) return false;
  try {
    const [inside, wanted] = caseless
      ? [(text as string).toLowerCase(), search.toLowerCase()]
      : [text as string, search];
    return wordmatch ? inside.split(' ').includes(wanted) : inside.includes(wanted);
  } catch {
    return false;
  }
}
