import { alert } from '../../../library/ui/elements/display/alert';
import { guardPresses } from '../../../library/ui/guard-presses';
import { reasonOf } from '../../../pure/failed-request';
import { own } from '../../../pure/own';
import type { FailedRequest } from '../../../types/request';
import { chosenLine } from '../filters/badges';
import type { Loader } from '.';

const NOTE = 'kesto-qable-refused';

/** Says above the rows why they aren't brought up to date any more, once however often that is tried. */
export function tellRefused(paged: Loader, failure: FailedRequest): void {
  if (noteOf(paged).length) return;
  const reason = own(failure.responseJSON, 'error') ? reasonOf(failure) : label('not_allowed_err');
  guardRows(paged);
  chosenLine(paged).append(alert(`alert-danger ${NOTE}`, `${label('qable_not_loaded')} ${reason}`));
}

export function forgetRefused(paged: Loader): void {
  if (!noteOf(paged).length) return;
  guardRows(paged);
  noteOf(paged).remove();
}

/** The line moves them. */
const guardRows = ({ table, frame }: Loader): void => guardPresses(table.container[0], frame[0]);

const noteOf = ({ frame }: Loader): JQuery => frame.find(`.${NOTE}`);
