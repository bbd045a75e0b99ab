import { isUnset } from '../../pure/nothing';
import { div } from './elements/element';
import { icon } from './elements/icon';

/** A window of a long list: which entries are due next. Callers and their crawlers keep further members in it. */
interface Page {
  page: number;
  startAt: number;
  endAt: number;
  keyLength: number;
  distance: number;
  [member: string]: any;
}

interface Listener {
  scrollContainer: string;
  mainContainer: string;
  /** Pixels before the end at which the next window is due. */
  offset: number;
  useScrollHeight: boolean;
}

type Ask = (page: Page) => unknown;

const ACTIVE_PAGE = '#main.swiper-slide-active';
const WHOLE_CONTAINER = 'scrollHeight';
const NOWHERE = '.lazy-nowhere';

/**
 * Loads a long list window by window while the user scrolls towards its end. The caller's `remote` callback loads, and
 * ends each load with `setState`: until then no other starts. One pager can serve several pages of a list.
 */
export class Lazy {
  scrollContainer: string;
  mainContainer: string;
  useScrollHeight: boolean;
  offset: number;
  state: 'ready' | 'reached' = 'ready';
  pagination: Record<string, Page> = {};
  page: number | string = 0;
  distance = 50;
  conditions: { scroll: Ask | null; local?: Ask; stop?: Ask; [name: string]: Ask | null | undefined } = {
    scroll: null,
  };
  callbacks: Record<string, Ask> = {};
  crawlers: Record<string, Ask> = {};
  listeners: Listener[] = [];
  debug = false;

  constructor(scrollContainer?: string | null, mainContainer?: string | null, offset?: number | null) {
    this.scrollContainer = scrollContainer || ACTIVE_PAGE;
    this.useScrollHeight = mainContainer === WHOLE_CONTAINER;
    this.mainContainer = this.useScrollHeight ? this.scrollContainer : mainContainer || `${ACTIVE_PAGE} > #content`;
    this.offset = isUnset(offset) ? 700 : offset;
  }

  /** For plug-ins. */
  setDebug(debug: boolean): void {
    this.debug = debug;
  }

  /** Sets a member of the current window. */
  set(name: string, value: unknown): void {
    this.pagination[this.page][name] = value;
  }

  /** "next" after new entries, "ready" to try again later, "stop" at the end of the list. */
  setState(state: string): void {
    if (!['next', 'ready', 'stop'].includes(state)) return;
    for (const { scrollContainer, mainContainer } of this.getListeners()) {
      $(mainContainer).children('.lazy-load').remove();
      if (state === 'stop') $(scrollContainer).off('scroll.lazy');
    }
    if (state === 'stop') {
      this.scrollContainer = NOWHERE;
      return;
    }
    this.state = 'ready';
    if (state === 'ready') return;
    const current = this.pagination[this.page];
    current.startAt = current.endAt;
    current.endAt += this.distance;
  }

  setPage(page: number | string): void {
    this.page = page;
    this.pagination[page] ??= {
      page: page as number,
      startAt: 0,
      endAt: 50,
      keyLength: 0,
      distance: this.distance,
    };
  }

  /** For plug-ins. */
  setStart(start: number): void {
    this.set('startAt', start);
  }
  /** For plug-ins. */
  setEnd(end: number): void {
    this.set('endAt', end);
  }
  /** For plug-ins. */
  setDistance(distance: number): void {
    this.distance = distance;
  }

  setCondition(name: string, condition: Ask): void {
    this.conditions[name] = condition;
  }
  setCallback(name: string, callback: Ask): void {
    this.callbacks[name] = callback;
  }
  setCrawler(name: string, crawler: Ask): void {
    this.crawlers[name] = crawler;
  }

  /** Watches one more container, as for a copy of the list in the side menu. */
  setListener(scrollContainer: string, mainContainer: string, offset: number, useScrollHeight = false): void {
    this.listeners.push({ scrollContainer, mainContainer, offset, useScrollHeight });
  }

  getListeners(): Listener[] {
    const { scrollContainer, mainContainer, offset, useScrollHeight } = this;
    return [...this.listeners, { scrollContainer, mainContainer, offset, useScrollHeight }];
  }

  /** Lets the caller stop, and notes what it knows of the current window. */
  crawl(): void {
    const current = this.pagination[this.page];
    this.conditions.stop?.(current);
    for (const [name, crawler] of Object.entries(this.crawlers)) current[name] = crawler(current);
  }

  load(): void {
    if (this.state === 'reached') return;
    this.state = 'reached';
    for (const { mainContainer } of this.getListeners())
      $(mainContainer).append(
        div('block w-100 p-20 lazy-load fleft text-center', icon(`${globalThis.icon.load} rotating c-555 f-30`)),
      );
    const current = this.pagination[this.page];
    if (this.conditions.local?.(current) === true) {
      this.callbacks.local(current);
      this.setState('next');
    } else this.callbacks.remote(current);
  }

  /** Starts to watch, and on request loads the first window. */
  run(loadNow = false): void {
    for (const listener of this.getListeners())
      $(listener.scrollContainer)
        .off('scroll.lazy')
        .on('scroll.lazy', () => this.scrolled(listener));
    if (loadNow === true) this.load();
  }

  private scrolled({ scrollContainer, mainContainer, offset, useScrollHeight }: Listener): void {
    const scroller = $(scrollContainer);
    // As it is seen: pages are scaled to the window.
    const height = useScrollHeight
      ? scroller[0].scrollHeight
      : ($(mainContainer)[0]?.getBoundingClientRect().height ?? 0);
    if ((scroller.scrollTop() ?? 0) + offset < height - ($(document).height() ?? 0)) return;
    const { scroll } = this.conditions;
    if (!scroll || scroll(this.pagination[this.page]) === true) this.load();
  }
}
