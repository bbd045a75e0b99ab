import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { popup } from '../../../../library/ui/popup';
import { reasonOf } from '../../../../pure/failed-request';
import type { Unset } from '../../../../pure/nothing';
import type { Answered, Fields } from '../../../../types/request';

interface Change {
  target: string;
  fields: Fields;
  answered?: Answered;
  /** Key of the sentence that says what has not happened. */
  lost: string;
  /** Takes back what was changed in memory already, or the next try would do it twice. */
  undo?: () => void;
  /** Whoever gives it tells the user by itself. */
  failed?: (() => void) | Unset;
}

/** Sends a change of the staff. They turn to the next order at once, so no failure may pass without a word. */
export function send({ target, fields, answered, lost, undo, failed }: Change): void {
  const unanswered = (failure: unknown): void => {
    undo?.();
    if (failed) failed();
    else tell(lost, failure);
  };
  ask({ target, fields, answered, failed: unanswered });
}

function tell(lost: string, failure: any): void {
  loader.stop();
  const text = [div('fw-600', label(lost)), div('', reasonOf(failure))];
  popup.classic(label('failed'), text, false, [btn('info', label('close'))]);
}
