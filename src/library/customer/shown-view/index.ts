import type { Id } from '../../../types/content';
import { applyView, type ShowOptions, type ViewData } from './apply';
import { set_pApi_settings } from './settings';

/** The view that the guest sees. */
export const shownView = {
  /** The open public view, as "<app uid>:::<view id>". */
  active: null as string | null,
  /** Paths at which the database tells of changes to views. */
  listeners: {} as Record<string, true>,
  set_pApi_settings,
  /** The app's own start view, as a link or like `active`. */
  whitelabel_public_view: null as string | null,
  /** Runs once, in place of the next drawing. */
  show_callback: null as (() => void) | null,

  /** Applies a view's data and draws it; `step` "define_variables" only applies it. The data is kept: hand over a copy. */
  show(data: ViewData, _renewOnly?: unknown, step?: string | null, given?: ShowOptions | null): void {
    const options = given ?? {};
    const define_variables = (other = data): void => applyView(other, options);
    const init = (): void => {
      define_variables();
      if (!tookOver()) draw(options);
    };
    Object.assign(shownView, { init, define_variables });
    if (step === 'define_variables') {
      define_variables();
      tookOver();
    } else init();
  },

  /** Takes a single record into the content: a design into the designs, any other into the table of its source. */
  read_single_data(source: string, id: Id, value: any): void {
    const table = source === 'designs' ? 'design' : source;
    localCache[table] ??= {};
    localCache[table][id] = value;
  },
};

/** Whoever waited for the data goes on in place of the drawing. */
function tookOver(): boolean {
  const { show_callback: callback } = shownView;
  shownView.show_callback = null;
  callback?.();
  return !!callback;
}

function draw({ content }: ShowOptions): void {
  $('div.kesto-element-headers').remove(); // it is built anew with the content
  app.customer_enabled = true;
  if (content !== false) vrel.platforms.mobile.modules.content.show();
  if (whitelabel.connect?.public === true) vrel.appflow.ready('public');
}
