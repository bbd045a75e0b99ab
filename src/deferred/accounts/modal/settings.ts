import { div } from '../../../library/ui/elements/element';
import type { Account } from './account';
import { askToLogOut } from './logout';
import { newModal, row, tryBeta } from './parts';

/** What a customer does seldom, in a dialog of its own. */
export function settingsPage(_account: Account): void {
  const rows = div('kesto-account', row('logout', 'kesto-icon-close', label('logout'), askToLogOut));
  tryBeta(newModal(label('settings'), rows).find('.vrelModal-header'));
}
