import { articles as content } from '../../../library/content/cache/articles';
import { getText } from '../../../library/core/get-text';
import { hasOneItem } from '../../../library/ordering/basket/store';
import { btn } from '../../../library/ui/elements/button';
import { iconText } from '../../../library/ui/elements/display/tiles';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon as iconMarkup } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { askFirst } from '../../../library/ui/modal/templates/messages';
import { popup } from '../../../library/ui/popup';
import { isRecord } from '../../../pure/deep-merge';
import { isLineFailure, tellOfConflict } from '../../../pure/failed-request';
import { labelHtml } from '../../../pure/label-html';
import { editable, editData } from '../../accounts/profile/edit';

// What a guest reads of an order that has not arrived, or may not have.

/** How a request has failed. */
export interface Failure {
  /** 0 when nothing has answered. A failure inside the platform has none. */
  status?: number;
  statusText: string;
  /** What the server said: a text, text keys joined by ";", or a text for each language. */
  error: unknown;
}

const INVALID_FORM = 'Invalid Form';
/** Stands for the text of a server that gave none. */
const NO_WORDS = 'Error';

/** Lists why the platform has refused an order. Every way out leads back to the basket, if it holds anything. */
export function failed(errorRows: unknown): void {
  try {
    const lines = rowsOf(errorRows).flatMap((row) => Object.entries(row).map(([key, value]) => reason(key, value)));
    const words = `${iconMarkup(icons.back)} ${label('back')}`;
    const back = btn('kesto-btn-fat w-100 button-dark m-top-40 kesto-block', words, () => modal.closeLast());
    modal.closeAll();
    // A request had a basket of its own: the guest's may be empty.
    const showBasket = (): void => {
      if (hasOneItem()) vrel.basket.display();
    };
    modal.new(label('basket_error_title'), div('order-failed', [...lines, back]), true, [], showBasket, {
      no_cancel_button: true,
      no_fullscreen: true,
      width: 480,
    });
  } catch (error) {
    console.error('The refusal of an order is unreadable.', error);
    showUnknown();
  }
}

export function showOrderFailure({ status, statusText, error }: Failure): void {
  if (status === 0) popup.no_internet();
  else if (error === 'Conflict') tellOfConflict();
  else {
    const text = String(getText(error === NO_WORDS ? 'order_try_again' : error) || 'unknown_error');
    const lines = text.includes(';') ? text.split(';').map((part) => `${labelHtml(part)}<br>`) : [labelHtml(text)];
    popup.classic(labelHtml(statusText || 'failed'), lines.join(''), true, [], '', 'overrideable');
    if (!error || (error !== NO_WORDS && isLineFailure(status))) advise('order_try_again');
  }
}

export function showUnknown(): void {
  popup.unknown_error();
  advise('order_try_again');
}

/**
 * `keys` name what the customer's profile lacks. It is asked right here: on the way to the profile, guests would take back
 * what they have passed, and maybe paid.
 */
export function showMissing(keys: string): void {
  const names = keys.split(';').map((key) => (key === 'missing_name' ? 'displayName' : key.replace('missing_', '')));
  const lacking = editable(names);
  // Whoever picks an address must get its town too, or the order would go to a street in another one.
  const shown = lacking.includes('address') ? [] : lacking;
  const update = btn('success', label('update_profile'), () => editData(shown, '', '', '', lacking));
  popup.unknown_error(inWords(keys), false, lacking.length ? [update] : []);
  advise('update_profile_text');
}

/** Why no order can be made. */
export function showNotAvailable(): void {
  popup.classic(label('sorry'), label('basket_error_closed'), true);
}

/** Why a press has sent nothing. */
export function showUnconfirmed(isSilent: boolean): void {
  popup.classic(label('failed'), label('order_unconfirmed'), true, [], '', 'overrideable');
  advise(isSilent ? 'no_inet_text' : 'order_try_later');
}

/** An earlier order may arrive, or have arrived, beside the new one: only the guest can know whether they want both. */
export function askForBoth(yes: () => void): void {
  askFirst(yes, { text: label('order_may_double'), yes: label('order_again') });
}

/** Below what has happened stands what the guest can do. */
function advise(key: string): void {
  $('.popup-classic')
    .last()
    .children('.content')
    .append(div('m-top-20', label(key)));
}

function rowsOf(given: unknown): Record<string, unknown>[] {
  const rows = typeof given === 'object' && given && Object.values(given);
  if (!rows || !rows.every(isRecord)) throw new TypeError('A list of rows is expected.');
  return rows;
}

/** The words are put in afterwards: the tile would read a server's text with braces as one of several languages. */
function reason(key: string, value: unknown): JQuery {
  const line = iconText(icon.times);
  line.find('i').addClass('button-f-red');
  const words = key === 'msg' ? message(value) : refusedArticle(key, String(value));
  line
    .find('.kesto-ele-icon-text-text')
    .removeClass('no-text')
    .append(...words);
  return line;
}

/** A detail may stand behind the words, or behind those of all languages. */
function message(given: unknown): (string | JQuery)[] {
  const [text, detail] = readable(given).split('::');
  const words = readable(text);
  const form = words === INVALID_FORM && kesto_get_localCache('app_forms', detail);
  return form ? [`${labelHtml(words)} `, newElement('strong', locale(form.form_name))] : [labelHtml(inWords(words))];
}

const readable = (text: unknown): string => String(getText(text) || text);

/** Servers join text keys by ";". Any other text stays as it is. */
function inWords(text: string): string {
  if (!/^\w+(;\w+)+$/.test(text)) return text;
  const words = text.split(';').map((key) => label(key));
  return words.join(' ');
}

function refusedArticle(articleId: string, code: string): (string | JQuery)[] {
  const article = kesto_get_localCache('articles', articleId);
  const name = article ? content.article.getName(article.menu_name) : label('article_does_not_exist');
  return [newElement('strong', name), labelHtml(`basket_error_${code}`)];
}
