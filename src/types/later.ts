/**
 * What the app calls already and a later part will bring, as that part describes it. Whoever builds a thing deletes its
 * line here and types the real one in `globals.d.ts` (page names) or in the library's namespace (members of `vrel`).
 */
declare global {
  var label: (key: any, lang?: string, wrap?: unknown, replacements?: Record<string, unknown>) => string;
  var loader: { start(): void; stop(): void };
  var time: { seconds: { toClock(seconds: number): string } };
  /** The content area of the newest page. */
  var container: JQuery;
  /** The session. A login in progress counts as something that covers the screen. */
  var login: { loggin_in?: boolean };
  /** True while the system itself asks the user something. */
  var $isDisturbing: boolean | undefined;
  /** Functions that one piece of code offers to others, by name. */
  var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
}

export interface LaterVrel {
  toast: { new: (content: any, icon?: string | null, type?: string) => any };
  plugins: {
    swiper: { new: (attributes?: Record<string, unknown>) => void; delete_all_from_here(): void; getActive(): any };
  };
}
