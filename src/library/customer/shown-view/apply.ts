import { runAll } from '../../../pure/run-all';
import { set } from '../../content/view/observe';
import { changesOfStore, writeSettings } from '../../lifecycle/white-label/settings';
import { renewIndex } from '../content/content-index';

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

/** Puts the data of a view in the place of what the page shows. */
export function applyView(data: ViewData, options: ShowOptions): void {
  const hadOwnSettings = !!changesOfStore();
  vrel.app.resetLocalCache(options);
  for (const { scope, entity, alias } of Object.values(window.$KESTO_REGISTER_ENTITY ?? {}))
    if (entity !== 'design') vrel.vue.write_entity(data, scope, entity, alias);
  renewIndex();
  const [view] = Object.values<any>(data.l ?? {}).filter(Boolean);
  if (view) loc = view;
  vrel.try(() => writeDesigns(data.design));
  useLanguages(data.others ?? {});
  vrel.app.helpers.loadFakeArticles();
  if (hadOwnSettings || changesOfStore()) writeSettings();

  runAll((window.$KESTO_REGISTER_CONTENT_READY ?? []).splice(0));
  runAll(window.$KESTO_REGISTER_CONTENT_READY_PERSISTENT ?? []);
  vrel.try(() => (navigator as any).splashscreen.hide());
  if (vrel.platforms.groupapp.helpers.isGroupApp()) return;
  sidebar.clear();
  sidebar.set();
  vrel.platforms.mobile.modules.content.finalize();
}

/** Designs are kept as text. Newer views bring one for each place, older ones only their own. */
function writeDesigns(design: Bag | undefined): void {
  if (!design) return;
  localCache.design ||= {};
  const { newVersion, ...byPlace } = design;
  for (const [place, values] of Object.entries(newVersion ? byPlace : { [loc.id_location]: design }))
    set(localCache.design, place, JSON.stringify(values));
}

let isLanguageChosen = false;

/** A view that names a start language has it chosen at each display; for the others once is enough. */
function useLanguages({ qk_languages: offered, qk_startLang: first, qk_currency: money }: Bag): void {
  const settings: Bag = whitelabel.data?.settings ?? {};
  if (offered) {
    qk_languages = offered;
    settings.qk_languages = offered;
  }
  if (money) qk_currency = money;
  if (first) settings.qk_startLang = first;
  qk_startLang = settings.qk_startLang ?? qk_startLang;
  if (!first && isLanguageChosen) return;
  isLanguageChosen ||= !first;
  language.autoSet();
}
