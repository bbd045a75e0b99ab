import { isAppOfOtherHost } from '../../pure/package-id';
import { isSwitchedApp, leaveSwitchedApp } from '../../pure/switched-app';
import { btn } from '../ui/elements/button';
import { applyTokens } from '../ui/tokens';

/**
 * Says that there is no app under this address. A device that a code has switched to it gets the way back, and a page
 * whose address names it that to the host's own app.
 */
export function appNotFound(): void {
  applyTokens({ background: '#fff', ...global_settings }); // no start may have done so
  $(document.body).html(`<div class="app-not-found color-grey text-center">
    <h1>404</h1>
    <strong>kesto-err</strong>
    <p>${label('app_not_found')}<br>${label('app_not_found_help')}</p>
  </div>`);
  const lead = (text: string, back: () => void): void =>
    void btn('button-green', label(text), back).appendTo('.app-not-found');
  if (isSwitchedApp()) lead('back_to_kestova', leaveSwitchedApp);
  else if (isAppOfOtherHost()) lead('back', () => location.replace('/'));
}
