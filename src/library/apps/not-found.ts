import { isSwitchedApp, leaveSwitchedApp } from '../../pure/switched-app';
import { btn } from '../ui/elements/button';

/** Says that there is no app under this address. A device that a code has switched to it gets the way back. */
export function appNotFound(): void {
  $(document.body).html(`<div class="app-not-found color-grey text-center">
    <h1>404</h1>
    <strong>kesto-err</strong>
    <p>${label('app_not_found')}</p>
  </div>`);
  if (isSwitchedApp()) btn('button-green', label('back_to_kestova'), leaveSwitchedApp).appendTo('.app-not-found');
}
