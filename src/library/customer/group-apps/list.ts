import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { drawAround, finalize } from '../content/prepare';
import { init_global_settings } from './settings';

/** A member app, whose key is its uid, or a folder of members. */
interface Entry {
  _key: string;
  sort?: number;
  /** Only of folders: the number of the page that shows what is in them, and of the page that they are on. */
  id_category?: Id;
  parent_id?: Id;
  [column: string]: any;
}

/** So many entries are loaded at a time. */
const WINDOW = 50;

/** The members of a group app, page by page: page 0 is the top, each folder has its own. More load as the guest scrolls. */
export class GroupList {
  page: Id = 0;
  onPage: Record<string, () => void> = {
    0: () => {
      whitelabel.data.pages ??= {};
      vrel.appflow.ready('whitelabel');
      finalize();
    },
  };
  /** Loads the current page. Each page has a pager of its own, so that the guest may go back and scroll on. */
  lazy: InstanceType<typeof vrel.lazy> | null = null;
  $FB = new vrel.firebase.database();

  constructor() {
    document.body.classList.add('GAPP-2');
    this.setPage(0);
    init_global_settings();
    if (vrel.storage.get('basket')) basket = parseJson(vrel.storage.get('basket'));
    this.init();
  }

  setPage(page: Id): void {
    vrel.active.page = page;
    this.page = page;
    whitelabel.data.pages ??= {};
    whitelabel.data.pages[`page-${page}`] ??= [];
  }

  /** Back to the page on which the folder lies. */
  setParent(): void {
    if (sameId(this.page, 0)) return;
    const folders = Object.values<Entry[]>(whitelabel.data.pages).flat();
    this.setPage(folders.find(({ id_category }) => sameId(id_category, this.page))?.parent_id ?? 0);
  }

  /** Opens the current page and fills it. */
  init(): void {
    const { page } = this;
    const entries: Entry[] = whitelabel.data.pages[`page-${page}`];
    vrel.plugins.swiper.new();
    const target = container.addClass('hotels').attr('data-page', `page-${page}`);
    drawAround(() => vrel.play.design('', target));

    const lazy = new vrel.lazy();
    this.lazy = lazy;
    if (sameId(page, 0)) lazy.setListener('#sidebar-offers', '#sidebar-offers > div.todo', 10);
    lazy.setPage(page);
    lazy.setCondition('local', ({ startAt }) => startAt in entries);
    lazy.setCondition('stop', ({ keyLength }) => {
      if (entries.length - keyLength < WINDOW) lazy.setState('stop');
    });
    lazy.setCrawler('keyLength', () => entries.length);
    lazy.setCallback('local', ({ startAt, endAt }) => {
      for (const entry of entries.slice(startAt, endAt)) this.add.item(entry._key, entry, target);
      lazy.set('nextKey', entries[entries.length - 1]);
    });
    lazy.setCallback('remote', ({ nextKey, startAt }) => {
      const path = `group_data/${whitelabel.connect.uid}/pages/page-${page}`;
      const from = nextKey ?? startAt;
      this.$FB.expose().getWithLimitations(path, 'sort', from, WINDOW, (_key, rows, _snapshot, next) => {
        if (rows.length) lazy.set('nextKey', next);
        entries.push(...rows);
        for (const row of rows) this.add.item(row._key, row, target);
        vrel.whitelabel.local.save();
        lazy.crawl();
        lazy.setState('next');
      });
    });
    lazy.run(true);
    this.onPage[page]?.();
    finalize();
    drawAround(
      () => vrel.play.header($('#slider')),
      () => vrel.play.bar($('#slider')),
    );
  }

  add = {
    item: (key: string, entry: Entry, target = container): void => {
      if (isUnset(entry.id_category)) {
        vrel.play.hotel(key, target, { bind: { element: () => openMember(key) } });
        return;
      }
      vrel.public.read_single_data('cats-hg', key, entry);
      const element = (): void => {
        vrel.plugins.swiper.delete_all_from_here();
        this.setPage(entry.id_category as Id);
        this.init();
      };
      vrel.play.category(key, target, { dataSource: 'cats-hg', bind: { element } });
    },
  };
}

function openMember(uid: string): void {
  vrel.plugins.swiper.delete_all(true, '', true);
  vrel.plugins.contentLoader(container);
  setTimeout(() => vrel.platforms.mobile.modules.app_view.getActiveAppView(uid, true), 500);
}
