// What the app finds on the page, or in its code, without having put it there.

// Written in by the build
/** The code version of this build. */
declare const __VERSION__: string;
/** The digests of the deferred scripts, by name. */
declare const __DEFERRED__: Record<string, string>;
/** The page names of what the deferred scripts add, by script. */
declare const __MEMBERS__: Record<'deferred' | 'tools', string[]>;
/** What the page says when it has no library, by language. */
declare const __FAILURE_WORDS__: Record<string, [message: string, reload: string]>;
/** A style sheet as text. */
declare module '*.css?inline' {
  const text: string;
  export default text;
}

// Set by whoever serves or configures the page
declare var $ADDRESSES: Partial<import('../types/addresses').Addresses> | undefined;
/** The record of the web app's domain. */
declare var $WEB_APP: Record<string, any>;
declare var $QK_REGISTER_DOMAIN: string | undefined;
declare var $Links: Record<string, string> | undefined;
/** A developer's page: imported files are loaded anew each time. */
declare var DEV: boolean | undefined;
/** The platform's web site switches parts of its menu off. */
declare var no_logo_click: boolean | undefined;
declare var no_pricing: boolean | undefined;
declare var $isLoggedIn: boolean | undefined;
/** Taken out of the mail addresses that people see. */
declare var $DOMAIN: string | undefined;

// The shell of the installed app
declare var cordova: import('../types/shell').Shell;
declare var BuildInfo: { packageName: string };
/** The shell has started its push plug-in. */
declare var OneSignalLoaded: boolean | undefined;
declare class Media {
  constructor(file: string, done?: () => void, failed?: () => void);
  play(): void;
}
declare class FileTransfer {
  onprogress: (event: { loaded: number; total: number }) => void;
  download(link: string, target: string, success: (file: any) => void, failure: (error: any) => void): void;
}
interface Window {
  TEMPORARY: number;
  PERSISTENT: number;
  requestFileSystem(kind: number, quota: number, success: (system: any) => void, failure: (error: any) => void): void;
  plugins?: { OneSignal?: import('../types/shell').PushService };
  WkWebView?: { convertFilePath?(url: string): string };
}
