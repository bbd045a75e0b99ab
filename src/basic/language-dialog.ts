import type { Unset } from '../pure/nothing';
import { offeredLanguages } from './offered-languages';

/** Lets the user choose among the app's languages. With `noReload` the content stays as it is. */
export function openLanguageDialog(noReload = false, callback?: (() => void) | Unset): JQuery {
  const list = vrel.ele.div('kesto-block', '', { 'data-modal': 'changeLanguage' });
  for (const code of offeredLanguages()) {
    const name = getLanguage(code)[0];
    if (!name || vrel.helpers.language.isLanguageDisabled(code)) continue;
    const mark = code === languages.activeLang ? icon.checkbox_circle_checked : 'ion-ios-circle-outline';
    const attributes = { 'data-lang': code };
    vrel.ele.iconText(mark, name, ownName(code, name), () => choose(code), false, false, attributes).appendTo(list);
  }

  const choose = (code: string): void => {
    loader.start();
    vrel.storage.set('localUser.lang_set', code);
    const change = (): void => {
      if (vrel.storage.get('localUser.lang_set') !== code) return; // another one was chosen meanwhile
      language.change(code, noReload);
      if (callback) callback();
      loader.stop();
      vrel.modal.close(dialog);
    };
    // The indicator needs a moment to show: what follows may keep the page busy.
    setTimeout(() => vrel.awaitWords(code, change), 100);
  };
  const dialog = vrel.modal.new(label('chose_a_language'), list, true, [], null, { no_fullscreen: true });
  return dialog;
}

/** Whoever looks for their language may not know its English name. Older web views know no other. */
function ownName(code: string, englishName: string): JQuery | false {
  const tag = code.replace('_', '-');
  const name = Intl.DisplayNames && new Intl.DisplayNames(tag, { type: 'language' }).of(tag);
  if (!name || name === englishName) return false;
  return vrel.ele.new('span', name.charAt(0).toLocaleUpperCase(tag) + name.slice(1), '', { lang: tag });
}
