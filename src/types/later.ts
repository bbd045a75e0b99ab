/**
 * What the app calls already and a later part will bring, as that part describes it. Whoever builds a thing deletes its
 * line here and types the real one in `globals.d.ts` (page names) or in the library's namespace (members of `vrel`).
 */
declare global {
  var label: (key: any, lang?: string, wrap?: unknown, replacements?: Record<string, unknown>) => string;
  var loader: { start(): void; stop(): void };
  var random: { string(length?: number): string };
  var time: {
    timestamp: { UTC(): number };
    output: {
      default(seconds: number, noSeconds?: unknown, timeOnly?: unknown, usDate?: unknown, humanMonth?: unknown): string;
    };
  };
  var login: { isLoggedIn(): boolean };

  /** Host and server token of the app whose content is shown; they differ from the running app's in a group app. */
  var pApi_fqdn: string | undefined;
  var pApi_serverToken: string | undefined;

  /** Records that travel with every request, by name. */
  var $KESTO_GLOBALS: Record<string, object> | undefined;
  /** Merges the values deeply into the registered global, which is created when missing. */
  var kesto_register_global_variable: (name: string, values?: object) => void;
  /** Calls a plug-in's function; the empty text when there is none. */
  var kesto_call_function: (plugin: string, name: string, args?: unknown) => any;
}

export interface LaterVrel {
  active: { hotel(): string | number };
  tokenizer: { createRandomId(): string };
  firebase: {
    auth: {
      /** The customer, registered or temporary. */
      user: { uid: string; email: string } | null;
      isRealUser(): boolean;
      getToken(callback: (token: string) => void, errorCallback?: (failure: unknown) => void): void;
      /**
       * Deletes the server token that was refused and exchanges a new one. Fails at once for a temporary user of the
       * platform: that token can't be had again, and stays.
       */
      renewToken(callback: (token: string) => void, errorCallback: (failure: unknown) => void): void;
    };
  };
  app: { isWhiteLabelActive(): boolean };
  platforms: { groupapp: { helpers: { isGroupApp(): boolean } } };
  helpers: { getText(value: unknown): string };

  ele: {
    div(classes: string, content?: unknown, attributes?: Record<string, unknown>): JQuery;
    btn(classes: string, content: unknown, onClick?: () => void): JQuery;
    icon(classes: string): string;
  };
  icons: Record<string, string>;
  popup: {
    classic(title: string, text: unknown, cancellable?: boolean, buttons?: JQuery[]): JQuery;
    no_internet(): void;
    /** A text key shows its text, everything else shows as it was written. */
    unknown_error(text?: string, isReplaceable?: boolean): void;
  };
  modal: { close(modals: JQuery): void; closeAll(): void };
}
