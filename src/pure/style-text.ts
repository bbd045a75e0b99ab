const WHOLE = /"[^"]*"|'[^']*'|\((?:"[^"]*"|'[^']*'|[^()"'])*\)|;/g;

/** The declarations of an inline style. A semicolon within quotes or brackets, as addresses have it, ends none. */
export function declarationsOf(style: string): string[] {
  const pieces: string[] = [];
  let start = 0;
  for (const { 0: found, index = 0 } of style.matchAll(WHOLE)) {
    if (found !== ';') continue;
    pieces.push(style.slice(start, index));
    start = index + 1;
  }
  return [...pieces, style.slice(start)];
}

/** The property that a declaration sets. */
export const propertyOf = (declaration: string): string => declaration.split(':', 1)[0].trim();
