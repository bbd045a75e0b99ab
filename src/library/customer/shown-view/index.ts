import { isRecord, isSafeName } from '../../../pure/deep-merge';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import { set_pApi_settings } from './settings';
import { applyView, drawView, offerSteps, type ShowOptions, tookOver, type ViewData } from './show';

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

  /** For plug-ins: applies a view's data and draws it; `step` "define_variables" only applies it. */
  show(data: ViewData, _renewOnly?: unknown, step?: string | null, given?: ShowOptions | null): void {
    const options = given ?? {};
    if (step === 'define_variables') {
      offerSteps(data, options);
      applyView(data, options);
      tookOver();
    } else drawView(data, options);
  },

  /** Takes a single record into the content: a design into the designs, any other into the table of its source. */
  read_single_data(source: string, id: Id, value: any): void {
    const table = source === 'designs' ? 'design' : source;
    if (!isSafeName(table) || !isSafeName(String(id))) return;
    if (!own(localCache, table)) localCache[table] = {};
    localCache[table][id] = isRecord(value) ? { ...value } : value; // an instance adds to its row, and the record is stored
  },
};
