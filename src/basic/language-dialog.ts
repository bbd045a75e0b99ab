import type { Unset } from '../pure/nothing';
import { offeredLanguages } from './offered-languages';

/** Lets the user choose among the app's languages. With `noReload` the content stays as it is. */
export function openLanguageDialog(noReload = false, callback?: (() => void) | Unset): JQuery {
  const list = vrel.ele.div('kesto-block', '', { 'data-modal': 'changeLanguage' });
  for (const code of offeredLanguages()) {
    const name = getLanguage(code)[0];
    if (!name || vrel.helpers.language.isLanguageDisabled(code)) continue;
    const mark = code === languages.activeLang ? icon.checkbox_circle_checked : 'ion-ios-circle-outline';
    vrel.ele.iconText(mark, name, '', () => choose(code), false, false, { 'data-lang': code }).appendTo(list);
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
