import { parseJson } from '../../../pure/json';
import { eachRegistered } from '../../../pure/registry';
import { runAll } from '../../../pure/run-all';
import { changesOfStore, writeSettings } from '../../apps/settings';
import { loadFakeArticles, resetLocalCache } from '../../content/cache/reset';
import { set } from '../../content/view/observe';
import { vue } from '../../content/view/vue';
import { appflow } from '../../core/appflow';
import { isGroupApp } from '../../core/running-app';
import { showChange } from '../../ordering/basket/store';
import { content } from '../content';
import { renewIndex } from '../content/content-index';
import { refresh } from '../content/refresh';

type Bag = Record<string, any>;

/** What a view brings, by group. Each group is a whole table: rows that it lacks are gone. */
export type ViewData = Bag;

export interface ShowOptions {
  /** False applies the data without drawing it. */
  content?: boolean;
  /** Whoever reads an offer stays there. */
  keepActive?: boolean;
  all?: boolean;
  global_settings?: unknown;
}

/** Starts the content anew with a view. */
export function drawView(data: ViewData, options: ShowOptions = {}): void {
  offerSteps(data, options);
  applyView(data, options);
  if (tookOver()) return;
  $('div.kesto-element-headers').remove(); // it is built anew with the content
  app.customer_enabled = true;
  if (options.content !== false) content.show();
  if (whitelabel.connect?.public === true) appflow.ready('public');
}

/** Brings the open pages in line with a view that has changed. */
export function updateView(data: ViewData): void {
  offerSteps(data, { keepActive: true });
  applyView(data, { keepActive: true });
  tookOver();
  refresh();
  showChange();
}

/** Plug-ins may repeat what was done last, or a part of it. */
export function offerSteps(data: ViewData, options: ShowOptions): void {
  const init = (): void => drawView(data, options);
  const define_variables = (other = data): void => applyView(other, options);
  Object.assign(vrel.public, { init, define_variables });
}

/** Puts the data of a view into the content cache. That gets a copy: what is stored must stay as it came. */
export function applyView(given: ViewData, options: ShowOptions): void {
  const data: ViewData = JSON.parse(JSON.stringify(given));
  const hadOwnSettings = !!changesOfStore();
  resetLocalCache(options);
  eachRegistered('$KESTO_REGISTER_ENTITY', ({ scope, entity, alias }) => {
    if (entity !== 'design') vue.write_entity(data, scope, entity, alias);
  });
  renewIndex();
  const [view] = Object.values<any>(data.l ?? {}).filter(Boolean);
  if (view) loc = view;
  vrel.try(() => writeDesigns(data.design));
  const { activeLang } = languages;
  useLanguages(data.others ?? {});
  // The menu of a group keeps what plug-ins have added, unless it must speak another language, or lacks the way to log out.
  if (isGroupApp() && (isVisitorsMenu || languages.activeLang !== activeLang)) renewMenu();
  loadFakeArticles();
  if (hadOwnSettings || changesOfStore()) writeSettings();

  tellContentReady();
  if (isGroupApp()) return;
  renewMenu();
  content.finalize();
}

/** It was drawn where a guest of a room is only a visitor. */
let isVisitorsMenu = false;

function renewMenu(): void {
  isVisitorsMenu = login.qk_auth_setted() && !login.isLoggedIn();
  sidebar.clear();
  sidebar.set();
}

/** Plug-ins wait for the content, and so does the splash screen of the installed app. */
export function tellContentReady(): void {
  runAll((window.$KESTO_REGISTER_CONTENT_READY ?? []).splice(0));
  runAll(window.$KESTO_REGISTER_CONTENT_READY_PERSISTENT ?? []);
  vrel.try(() => (navigator as any).splashscreen.hide());
}

/** A plug-in that waited for the data goes on in place of the drawing. */
export function tookOver(): boolean {
  const { show_callback: callback } = vrel.public;
  vrel.public.show_callback = null;
  callback?.();
  return !!callback;
}

/** Designs are kept as text. Newer views bring one for each place, older ones only their own. */
function writeDesigns(design: Bag | undefined): void {
  if (!design) return;
  localCache.design = parseJson(localCache.design); // some servers send all designs as one text
  const { newVersion, ...byPlace } = design;
  for (const [place, values] of Object.entries(newVersion ? byPlace : { [loc.id_location]: design }))
    set(localCache.design, place, JSON.stringify(values));
}

/**
 * A view that names a start language has it chosen at each display. For the others once is enough, unless the last view
 * had another one.
 */
export function useLanguages({ qk_languages: offered, qk_startLang: first, qk_currency: money }: Bag): void {
  const settings: Bag = whitelabel.data?.settings ?? {};
  if (offered) {
    qk_languages = offered;
    settings.qk_languages = offered;
  }
  if (money) qk_currency = money;
  if (first) settings.qk_startLang = first;
  const last = qk_startLang;
  // The hosted service drops what is null: an app that only names its languages chooses among them by the device.
  qk_startLang = settings.qk_startLang ?? (settings.qk_languages ? '' : qk_startLang);
  if (!first && globalThis.lang_asked && qk_startLang === last) return;
  globalThis.lang_asked ||= !first;
  language.autoSet();
}
