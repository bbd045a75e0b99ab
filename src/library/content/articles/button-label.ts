import { plainText } from '../../../pure/plain-text';
import { isSoldOut } from '../../../pure/rows/article';
import type { Settings } from '../../../types/settings';
import { icon } from '../../ui/elements/icon';

/** What stands on an article's button: its own words and icon, else the app's, else the usual ones. */
export function getButtonLabel(this: any, key: string, iconClasses: string, setting?: keyof Settings): string {
  const text = getButtonText.call(this, key, iconClasses, setting);
  return `${icon(this.menu_btn_icon || iconClasses, { 'data-designer': 'button_icon' })} ${text}`;
}

export function getButtonText(this: any, key: string, _iconClasses?: string, setting?: keyof Settings): string {
  return locale(this.menu_btn_title) || kesto_get_custom_text(setting && global_settings[setting], key);
}

/** The buttons of a list say the same. Who hears them can tell them apart by their article. */
export function withName(this: any, text: string): string {
  const words = `${text} ${locale(this.menu_name)}`;
  return /[<&]/.test(words) ? plainText(words) : words; // the parser is slow, and lists are long
}

export function getSoldOutText(disabled: number | string): string {
  return isSoldOut({ disabled }) ? label('sold_out') : '';
}
