/** What callers of the app's start may ask for. */
export interface StartOptions {
  /** Stops when record and settings are known, and calls this in place of starting the platform. */
  callback?: () => void;
  /** Runs when this is no white-label app. */
  errorCallback?: () => void;
  /** Runs when the platform has started. */
  onStarted?: () => void;
  /** Asks the platform, whatever is stored. */
  try_live_version?: boolean;
  /** A session is on the screen, and works without these answers: no loader covers it, and no dialog. */
  no_loader?: boolean;
  dont_throw_error?: boolean;
}
