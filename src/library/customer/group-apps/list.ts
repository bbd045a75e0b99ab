import { isUnset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { local } from '../../apps/record';
import { play } from '../../content/play';
import { active } from '../../core/active';
import { appflow } from '../../core/appflow';
import { setOff, stayHere } from '../../core/trip';
import { firebase } from '../../identity/firebase';
import { restoreBasket } from '../../ordering/basket/store';
import { Lazy } from '../../ui/lazy';
import { swiper } from '../../ui/pages';
import { contentLoader } from '../../ui/placeholder';
import { appViews } from '../app-views';
import { drawAround, finalize } from '../content/prepare';
import { shownView } from '../shown-view';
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
      appflow.ready('whitelabel');
      finalize();
    },
  };
  /** Loads the current page. Each page has a pager of its own, so that the guest may go back and scroll on. */
  lazy: InstanceType<typeof Lazy> | null = null;
  $FB = new firebase.database();

  constructor() {
    document.body.classList.add('GAPP-2');
    this.setPage(0);
    init_global_settings();
    restoreBasket();
    this.init();
  }

  setPage(page: Id): void {
    active.page = page;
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
    stayHere();
    const { page } = this;
    const entries: Entry[] = whitelabel.data.pages[`page-${page}`];
    swiper.new();
    const target = container.addClass('hotels').attr('data-page', `page-${page}`);
    drawAround(() => play.design('', target));

    const lazy = new Lazy();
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
        local.save();
        lazy.crawl();
        lazy.setState('next');
      });
    });
    lazy.run(true);
    this.onPage[page]?.();
    finalize();
    drawAround(
      () => play.header($('#slider')),
      () => play.bar($('#slider')),
    );
  }

  add = {
    item: (key: string, entry: Entry, target = container): void => {
      if (isUnset(entry.id_category)) {
        play.hotel(key, target, { bind: { element: () => openMember(key) } });
        return;
      }
      shownView.read_single_data('cats-hg', key, entry);
      const element = (): void => {
        swiper.delete_all_from_here();
        this.setPage(entry.id_category as Id);
        this.init();
      };
      play.category(key, target, { dataSource: 'cats-hg', bind: { element } });
    },
  };
}

function openMember(uid: string): void {
  swiper.delete_all(true, '', true);
  contentLoader(container);
  const trip = setOff();
  setTimeout(() => trip.isOff || appViews.getActiveAppView(uid, true), 500);
}
