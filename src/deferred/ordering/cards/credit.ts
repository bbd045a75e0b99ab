import { ask } from '../../../library/server/ask';
import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import { isClosed, openDialogs } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { squareTile } from '../../ui/tiles/square';

const TILE = { icon_left: true, click_on_container: true, font_size: '1.125rem', padding: '10px', margin: '5px 0' };

/**
 * Offers the customer to pay with their credit; with `auto` it is used without a question. `use` gets what is left to
 * pay, which may be less than nothing. Nobody is called when the customer closes the question, or the request fails.
 */
export function getOpenCredit(
  amount: number | string,
  none: (() => void) | Unset,
  use: (remaining: string) => void,
  keep?: (() => void) | Unset,
  auto?: unknown,
): void {
  const rules = openDialogs().filter('[data-rules-of]');
  const answered = (reply?: { result?: unknown }): void => {
    // Whoever has left them would pay for an order that never goes out. After a success they still take the answer.
    if (rules.is('[data-success="0"]')) return;
    const credit = Number(reply?.result);
    if (!credit || !Number.isFinite(credit)) {
      if (none) none();
      return;
    }
    const remaining = format.price(Number(amount) - credit);
    if (Number(remaining) === 0 || isOn(auto)) use(remaining);
    else askToUse(credit, () => use(remaining), keep);
  };
  const target = 'payments/AppUser/Credit/Open/Get';
  if (!vrel.firebase.auth.user) answered();
  else ask({ to: 'plugin', target, auth: 'FIREBASE', retries: 3, withLoader: true, answered });
}

function askToUse(credit: number, use: () => void, keep: (() => void) | Unset): void {
  const tile = (title: string, symbol: string, text: string, button_class: string, chosen: typeof keep): JQuery => {
    const choose = (): void => {
      // A sheet that is on its way out still takes taps.
      if (isClosed(dialog)) return;
      modal.close(dialog, true);
      if (chosen) chosen();
    };
    const words = { title, text: label(text), button: label('continue') };
    const visual = `kesto-icon ${symbol}`;
    return squareTile({ ...TILE, ...words, visual, button_class, columns: 12, height: 'auto', onClick: choose });
  };
  const sum = `${format.price(credit)} ${qk_currency}`;
  const tiles = div('kesto-payment-credit', [
    tile(sum, 'kesto-icon-ok kesto-icon-big alert-kesto-2', 'use_credit_text', 'button-f-green', use),
    tile(
      label('keep_credit'),
      'kesto-icon-close kesto-icon-big button-grey',
      'keep_credit_text',
      'button-f-grey',
      keep,
    ),
  ]);
  const dialog = modal.new(label('credit_found'), tiles, true, [], null, { no_cancel_button: true });
}
