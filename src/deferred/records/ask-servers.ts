import { ask } from '../../library/server/ask';
import { lost_connection } from '../../library/ui/modal/templates/errors';
import { isOn } from '../../pure/flag';
import { closeWaitModals } from '../../pure/wait-modals';
import type { Failed, Fields, MainQuestion } from '../../types/request';

interface Question {
  target: string;
  fields: Fields;
  toMain: unknown;
  offline: MainQuestion['offline'];
  answered(reply: any): void;
  /** Takes the place of the notice. */
  failed?: Failed;
  /** Runs after any failure. */
  tidyUp?(): void;
  inBackground?: boolean;
}

/** Asks the main servers or the app's host. However a request fails, nothing goes on waiting, and the user is told. */
export function askServers({
  target,
  fields,
  toMain,
  offline,
  answered,
  failed,
  tidyUp,
  inBackground,
}: Question): void {
  const giveUp = (...reasons: any[]): void => {
    if (!inBackground) {
      loader.stop();
      closeWaitModals();
    }
    tidyUp?.();
    if (failed) failed(...reasons);
    else if (isOn(toMain)) lost_connection();
  };
  if (isOn(toMain)) ask({ to: 'main', target, fields, offline, answered, failed: giveUp });
  else ask({ target, fields, answered, failed: giveUp, showsFailure: !failed });
}
