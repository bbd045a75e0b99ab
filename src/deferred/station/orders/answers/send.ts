import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { popup } from '../../../../library/ui/popup';
import { escapeHtml } from '../../../../pure/escape-html';
import { isLineFailure, isRefusal, reasonOf } from '../../../../pure/failed-request';
import type { Unset } from '../../../../pure/nothing';
import type { Answered, Failed, Fields } from '../../../../types/request';

export interface Change {
  target: string;
  fields: Fields;
  answered?: Answered;
  /** Key of the sentence that says what has not happened. */
  lost: string;
  /** The number of the order, which may not be the one on the screen by then. */
  about?: string | Unset;
  /** Whoever gives it tells the user by itself. */
  failed?: (() => void) | Unset;
  /** Colleagues go on while an answer stays out. Runs before each repeat, which gets the fields that have changed. */
  renew?: (go: (changed?: Fields) => void, failed: Failed) => void;
}

const PAUSE = 3000;

/**
 * Sends a change of the staff. They turn to the next order at once, so no failure may pass without a word. Without an
 * answer it may be done all the same, and what should follow it is not: staff can repeat it until they know.
 */
export function send({ target, fields, answered, lost, about, failed, renew = (go) => go() }: Change): void {
  // By these the servers know each repeat, also one that the browser makes by itself when a kept connection breaks.
  const marked = { ...fields, retryAmount: 0, _: random.string(16) };
  const attempt = (failed: Failed, withLoader = false): void =>
    ask({ target, fields: marked, answered, failed, timeout: true, withLoader });
  const repeat = (withLoader = false): void =>
    renew((changed) => {
      Object.assign(marked, changed);
      attempt(unanswered, withLoader);
    }, unanswered);
  const retry = (): void => {
    loader.start();
    repeat(true);
  };
  const unanswered = (failure: any): void => {
    if (failed) failed();
    else if (isLineFailure(failure.status))
      tell(lost, label('station_perhaps_done'), about, [btn('info', label('retry'), retry)]);
    else tell(lost, reasonOf(failure), about);
  };
  attempt((failure) => (failure.pdo_error || isRefusal(failure) ? unanswered(failure) : setTimeout(repeat, PAUSE)));
}

/** Says what has not happened, and why, as markup. */
export function tell(lost: string, reason: string, about?: string | Unset, waysOut: JQuery[] = []): void {
  loader.stop();
  const which = about ? `${escapeHtml(about)}: ` : '';
  const text = [div('fw-600', which + label(lost)), div('', reason)];
  popup.classic(label('failed'), text, false, [btn('info', label('close')), ...waysOut]);
}
