import type { ReadOptions } from '../../apps/record';

/** What callers of the app's start may ask for. */
export interface StartOptions extends ReadOptions {
  /** Stops when record and settings are known, and calls this in place of starting the platform. */
  callback?: () => void;
  /** Runs when this is no white-label app. */
  errorCallback?: () => void;
  /** Runs when the platform has started. */
  onStarted?: () => void;
  /** Asks the platform, whatever is stored. */
  try_live_version?: boolean;
  dont_throw_error?: boolean;
}
