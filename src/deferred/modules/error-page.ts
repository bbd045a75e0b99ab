import { auth } from '../../library/identity/auth';
import { btn } from '../../library/ui/elements/button';
import { div, newElement } from '../../library/ui/elements/element';
import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { engine } from './state';

/** What stands in place of a view that can't be shown. The message is the business's own, and may hold markup. */
export function pageNotFound(errorId?: string | Unset, message?: string | Unset): JQuery | '' {
  if (isOn(engine.no_errors)) return '';
  const place = engine.active_module ? ` / GC-M${engine.active_module}V${engine.active_view}` : '';
  const reload = (): void => location.reload();
  $('.kesto-icon-profile-2').remove();
  return div('kesto-module-error', [
    newElement('h1', '404'),
    newElement('h2', message || label('module_not_found')),
    errorId && newElement('p').text(`Kesto-Error-ID: ${errorId}${place}`),
    div('kesto-module-error-buttons', [
      btn('button-new-blue', label('retry'), reload),
      auth.user && btn('button-grey', label('logout'), () => auth.logout(reload, reload)),
    ]),
  ]);
}

export function showError(container: JQuery | Unset, errorId: string | Unset, message?: string): void {
  if (container) container.empty().append(pageNotFound(errorId, message));
}
