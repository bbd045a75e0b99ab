import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { popup } from '../../../../library/ui/popup';
import { isRefusal, reasonOf } from '../../../../pure/failed-request';
import type { Unset } from '../../../../pure/nothing';
import type { Answered, Fields } from '../../../../types/request';

interface Change {
  target: string;
  fields: Fields;
  answered?: Answered;
  /** Key of the sentence that says what has not happened. */
  lost: string;
  /** Whoever gives it tells the user by itself. */
  failed?: (() => void) | Unset;
}

/**
 * Sends a change of the staff. They turn to the next order at once, so no failure may pass without a word. Without an
 * answer it may be done all the same, which a repeat finds out.
 */
export function send({ target, fields, answered, lost, failed }: Change): void {
  const unanswered = (failure: any): void => (failed ? failed() : tell(lost, reasonOf(failure)));
  ask({ target, fields, answered, failed: unanswered, timeout: true, retries: 1, isFinal: isRefusal });
}

/** Says what has not happened, and why, as markup. */
export function tell(lost: string, reason: string): void {
  loader.stop();
  const text = [div('fw-600', label(lost)), div('', reason)];
  popup.classic(label('failed'), text, false, [btn('info', label('close'))]);
}
