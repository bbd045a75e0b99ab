import { vue } from '../content/view/vue';
import { swiper } from '../ui/pages';
import { appViews } from './app-views';
import { content } from './content';
import { refresh } from './content/refresh';
import { temp_data } from './state';

/** What guests see of an app. */
export const mobile = {
  temp_data,
  modules: { app_view: appViews, content },
  helpers: {
    refresh,

    /** Throws the pages and both bars away, and starts the content again. */
    rerender(): void {
      swiper.delete_all();
      vrel.try(
        () => removeBar('bars'),
        (error) => console.warn('err1', error),
      );
      vrel.try(
        () => removeBar('headers'),
        (error) => console.warn('err2', error),
      );
      setTimeout(() => content.show(), 3000);
    },
  },
};

function removeBar(kind: 'bars' | 'headers'): void {
  const [instance] = Object.keys(vue.instances[kind]);
  $(`[data-kesto-instance="${instance}"]`).remove();
  vue.instances[kind] = {};
}
