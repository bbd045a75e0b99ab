/**
 * What the app calls already and a later part will bring, as that part describes it. Whoever builds a thing deletes its
 * line here and types the real one in `globals.d.ts` (page names) or in the library's namespace (members of `vrel`).
 */
declare global {
  var label: (key: any, lang?: string, wrap?: unknown, replacements?: Record<string, unknown>) => string;
  var loader: { start(): void; stop(): void };
  var random: { string(length: number): string };
}

export interface LaterVrel {
  helpers: { getText(text: Record<string, string>): string };
  plugins: {
    popover: {
      tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery;
      show(element: JQuery): void;
    };
  };
  var random: { string(length?: number): string };
  var kesto_get_editLang: () => string;
}

export interface LaterVrel {
  /** The dictionaries: language code -> key -> text. */
  localizations: Record<string, Record<string, string>>;
}
