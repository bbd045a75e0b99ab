import { isSoldOut } from '../../../pure/rows/article';
import { icon } from '../../ui/elements/icon';

/** What stands on an article's button: its own words and icon, else the app's, else the usual ones. */
export function getButtonLabel(this: any, key: string, iconClasses: string, setting?: string): string {
  const text = locale(this.menu_btn_title) || kesto_get_custom_text(setting && global_settings[setting], key);
  return `${icon(this.menu_btn_icon || iconClasses, { 'data-designer': 'button_icon' })} ${text}`;
}

export function getSoldOutText(disabled: number | string): string {
  return isSoldOut({ disabled }) ? label('sold_out') : '';
}
