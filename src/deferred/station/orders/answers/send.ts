import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { popup } from '../../../../library/ui/popup';
import { isLineFailure, isRefusal, reasonOf } from '../../../../pure/failed-request';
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
 * answer it may be done all the same, and what should follow it is not: staff can repeat it until they know.
 */
export function send({ target, fields, answered, lost, failed }: Change): void {
  // By these the servers know each repeat, also one that the browser makes by itself when a kept connection breaks.
  const marked = { ...fields, retryAmount: 0, _: random.string(16) };
  const offerRepeat = (): void =>
    tell(lost, label('station_perhaps_done'), [btn('info', label('retry'), () => attempt(true))]);
  const unanswered = (failure: any): void => {
    if (failed) failed();
    else if (isLineFailure(failure.status)) offerRepeat();
    else tell(lost, reasonOf(failure));
  };
  const attempt = (withLoader: boolean): void => {
    const patience = { timeout: true, retries: 1, isFinal: isRefusal, withLoader };
    ask({ target, fields: marked, answered, failed: unanswered, ...patience });
  };
  attempt(false);
}

/** Says what has not happened, and why, as markup. */
export function tell(lost: string, reason: string, waysOut: JQuery[] = []): void {
  loader.stop();
  const text = [div('fw-600', label(lost)), div('', reason)];
  popup.classic(label('failed'), text, false, [btn('info', label('close')), ...waysOut]);
}
