import { openBarModal } from '../../../library/content/bottom-bar/bar-modal';
import { getText } from '../../../library/core/get-text';
import { input } from '../../../library/ui/elements/controls/input';
import { type Attributes, attr, type Content } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { part } from '../../../library/ui/elements/part';
import { icons } from '../../../library/ui/icons/icons';
import type { Modal, ModalOptions } from '../../../library/ui/modal/options';
import type { Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import type { Text } from '../../../types/content';
import { nav } from '../../ui/navigation/nav';

// What the pages of the account are made of. `account.css` gives it its look inside an element of class `kesto-account`.

interface AccountDialog extends ModalOptions {
  buttons?: JQuery[];
  onClose?: (() => void) | Unset;
  /** Those of kind "profile", as most are, close one by one at a tap on the bar's entry. */
  kind?: string;
}

/** A dialog that leaves the bar in sight. */
export function accountDialog(title: Text, content: Content, given: AccountDialog = {}): Modal {
  const { kind = 'profile', buttons, onClose, ...options } = given;
  return openBarModal(title, content, kind, buttons, onClose, options);
}

/** The title may be what somebody typed, and is never markup. */
export function setTitle(dialog: Modal | undefined, title: string): void {
  dialog?.find('.vrelModal-header-title').text(title || '\u00a0');
}

/** Lays the business's picture behind a dialog, or takes it away when there is none. */
export function setBackground(dialog: Modal | undefined, address?: string | Unset): void {
  dialog?.toggleClass('kesto-account-picture', !!address);
  dialog?.css('background-image', address ? `url(${JSON.stringify(address)})` : '');
}

export function appLogo(): JQuery {
  return qk_options.qk_app_icon ? img(qk_options.qk_app_icon).addClass('kesto-account-logo') : $();
}

/** A row that leads somewhere. Without `onClick` it only tells something. */
export function row(id: string, iconClass: string, text: Text, onClick?: (row: JQuery) => void): JQuery {
  const entry = nav(`kesto-icon ${iconClass}`, getText(text), id);
  entry.children('i').css('background-color', global_settings.bottom_bar_modal_color ?? '');
  return onClick ? entry.on('click', () => onClick(entry)) : entry.addClass('is-plain').removeAttr('role tabindex');
}

/** A real form, which password managers fill and offer to save. Presses count for nothing while the app is busy. */
export function form(content: Content, submit: () => void): JQuery {
  return $('<form method="post">')
    .append(content as JQuery)
    .on('submit', (event) => {
      event.preventDefault();
      if (!loader.isShown()) submit();
    });
}

/** A line to type into, whose placeholder is its name too. Returns the block; its `input` has the given name. */
export function field(name: string, type: string, iconClass: string, textKey: string, more?: Attributes): JQuery {
  const designer = type === 'password' ? 'login_password' : 'login_username';
  const placeholder = plainText(label(textKey));
  const line = input(name, type, '', { placeholder, 'aria-label': placeholder, ...(more || {}) });
  const symbol = iconClass && icon(`kesto-icon ${iconClass}`);
  const look = `kesto-account-field${iconClass ? ' with-icon' : ''}`;
  return part('div', `${designer}_container`, { class: look }, [symbol, attr(line, { designer })]);
}

/** Phones offer the keys of an address for it, and leave its letters alone. */
export const FOR_ADDRESS = { autocomplete: 'username', inputmode: 'email', autocapitalize: 'off', spellcheck: 'false' };

/** The next step of a form. */
export function submitButton(text: Content, classes = ''): JQuery {
  const look = `kesto-btn button-green kesto-btn-100 kesto-btn-fat ${classes}`.trim();
  return part('button', 'login_button', { type: 'submit', class: look }, [text, icon(icons.next)]);
}

/** Words that lead to another page. */
export function pageLink(designer: string, text: Content, open: () => void): JQuery {
  return part('a', designer, { class: 'kesto-account-link' }, text).on('click', (event) => {
    event.preventDefault();
    open();
  });
}
