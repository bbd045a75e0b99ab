/**
 * What the app calls already and a later part will bring, as that part describes it. Whoever builds a thing deletes its
 * line here and types the real one in `globals.d.ts` (page names) or in the library's namespace (members of `vrel`).
 */
declare global {
  var random: { string(length?: number): string };
  var kesto_get_editLang: () => string;
}

export interface LaterVrel {
  /** The dictionaries: language code -> key -> text. */
  localizations: Record<string, Record<string, string>>;
}
