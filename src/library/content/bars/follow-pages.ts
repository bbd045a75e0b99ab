import { renewMarks } from '../bottom-bar/active-entry';
import { fitPage } from '../header/fit-page';
import { temp } from '../renderer/state';

/** Page globals that may be replaced while a bar shows them. */
const GLOBALS = ['global_settings', 'whitelabel', 'mySwiper', 'orders', 'app'];

/** The bars tell which page is open, and whether there is a way back. */
export function followPages(): void {
  mySwiper?.off('activeIndexChange slidesUpdated', pageChanged);
  mySwiper?.on('activeIndexChange slidesUpdated', pageChanged);
}

function pageChanged(): void {
  const { header_instance, bar_instance } = temp;
  for (const instance of [header_instance, bar_instance]) {
    for (const name of GLOBALS)
      if (instance && name in instance) instance[name] = (window as Record<string, any>)[name];
    instance?.$forceUpdate?.();
  }
  vrel.try(fitPage);
  renewMarks();
}
