import { isRecord } from '../../pure/deep-merge';
import { REPORTS } from '../../pure/failed-request';
import { maskedJson, maskedText } from '../../pure/mask-secrets';
import { ask } from './ask';

const PAUSE = 10000;

export const errorHandler = {
  /**
   * Tells the platform of a failure, at most once per 10 s. Whoever reports a failed request in its own error callback
   * has dealt with it: the handler of all requests then says nothing more about it.
   */
  set(type: string, file: unknown, line: unknown, message: unknown): void {
    vrel.try(() => {
      silenceFailure();
      if (globalThis.$KESTO_ERROR_HANDLER_PREVENT) return;
      globalThis.$KESTO_ERROR_HANDLER_PREVENT = true;
      setTimeout(() => {
        globalThis.$KESTO_ERROR_HANDLER_PREVENT = false;
      }, PAUSE);
      sendReport(type, file, line, message);
    });
  },

  /** Tells the platform of an event that it wants to know of, each time. The message "trace" stands for the call stack. */
  log(type: string, file: unknown, line: unknown, message: unknown, sendEmail = false): void {
    vrel.try(() => {
      silenceFailure();
      const text = message === 'trace' ? new Error().stack : message;
      sendReport(type, file, line, text, { sendEmail: Number(!!sendEmail) });
    });
  },
};

/** Sends a report. Passwords, tokens and card data in it are masked. */
function sendReport(type: string, file: unknown, line: unknown, message: unknown, more: object = {}): void {
  const report = {
    error_type: `${vrel.ENV} ${type}`,
    error_file: file === '%time%' ? timeText() : text(file),
    error_line: line,
    error_message: text(message),
    domain: (globalThis.fqdn ?? '').split('.')[0],
    ...more,
  };
  ask({ to: 'main', target: REPORTS, fields: report });
}

/** The silence ends with this turn, in which the failed request runs all its handlers: the next failure is another one. */
export function silenceFailure(): void {
  globalThis.$KESTO_NO_AJAX_ERROR = true;
  Promise.resolve().then(() => {
    globalThis.$KESTO_NO_AJAX_ERROR = false;
  });
}

function timeText(): string {
  const now = time.timestamp.UTC();
  return `${now} | ${time.output.default(now, false, false, false, true)}`;
}

const text = (value: unknown): string =>
  isRecord(value) || Array.isArray(value) ? maskedJson(value) : maskedText(String(value ?? ''));
