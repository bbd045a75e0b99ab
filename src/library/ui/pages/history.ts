import type { Swiper } from 'swiper';
import { shownPage } from '../../core/active';
import { leadsOutOfView } from '../../core/running-app';
import { presentTrip, stayHere } from '../../core/trip';
import { covers, isCovered, leaveCover } from './covers';

// The browser's entries are numbered, and so are the pages: each has the number of the entry that came with it. An entry
// shows the last page up to its number. The first page has none, and shows wherever there is no other; save for that of a
// visited view, behind which lies the app's own start.

/** The entry that the browser is on, or is about to return to. */
let here = 0;
const numbers = new WeakMap<Element, number>();
/** Where a view was replaced within its page or dialog, by the entry that came with the new one. */
const views = new Map<number, Element>();
/** Back was pressed while something lay over the page. The browser returns to its entry, and then that goes. */
let isLeaving = false;

/** Has the browser's buttons turn the pages. An installed app has no such buttons. */
export function followBrowser(slider: Swiper): void {
  if (isDeviceApp) return;
  here = Number(history.state?.step) || 0; // a reload keeps the entries
  history.replaceState({ ...history.state, step: here }, '');
  window.addEventListener('popstate', follow, true); // before anybody changes what lies behind a dialog
  slider.on('slideNextTransitionStart', () => keepEntry());
  new MutationObserver(keepInApp).observe(document.body, { childList: true });
}

/** Sees to it that a step back leads from the shown page to the one before it. */
export function keepEntry(page = shownPage()): void {
  if (isDeviceApp || !page || numberOf(page) <= here) return;
  const before = page.previousElementSibling as HTMLElement;
  keepEntry(before);
  const { swipeIndex } = page.dataset;
  const isSpare = isEnough(here - 1, before);
  add({ state: Number(swipeIndex) }, `State ${swipeIndex}`, `#p${swipeIndex}`, isSpare);
  numbers.set(page, here);
}

/** Adds an entry for a view that has replaced another in the element. Whoever adds it shows the views of such entries. */
export function addForView(element: Element, state: object, title: string, fragment: string): void {
  add(state, title, fragment);
  views.set(here, element);
}

function add(state: object, title: string, fragment?: string, inPlace = false): void {
  if (!inPlace) here += 1;
  views.delete(here);
  history[inPlace ? 'replaceState' : 'pushState']({ ...state, step: here }, title, fragment);
}

const numberOf = (page: Element): number =>
  page.previousElementSibling || leadsOutOfView() ? (numbers.get(page) ?? Number.POSITIVE_INFINITY) : 0;

/** Whether the page would show at an earlier entry just as it does here: what came with the later ones has gone. */
const isEnough = (step: number, page = shownPage()): boolean => !!page && numberOf(page) <= step && !viewOf(here, page);

/** The element of an entry's view, unless it has gone or lies on another page. */
function viewOf(entry: number, shown = shownPage()): Element | undefined {
  const element = views.get(entry);
  const page = element?.closest('.swiper-slide') ?? shown;
  return element?.isConnected && page === shown ? element : undefined;
}

/** A station has none. */
const hasPages = (): boolean => !!shownPage()?.isConnected;

/** A step back from the first entry leaves the app. So what opens there gets an entry, by which it can be closed. */
function keepInApp(): void {
  if (here === 0 && hasPages() && isCovered()) add({}, '');
}

function follow(event: PopStateEvent): void {
  const step = event.state?.step;
  if (step === undefined || !hasPages()) return;
  const view = viewOf(Math.max(step, here));
  if (step === here) {
    if (isLeaving) leaveCover();
    isLeaving = false;
  } else if (view && !isCovered(view)) here = step;
  else if (isCovered()) {
    event.stopImmediatePropagation();
    keepPage(step);
  } else turnTo(step);
}

/** People go back to be rid of what lies over the page, which stays. */
function keepPage(step: number): void {
  const left = here;
  const isBack = step < left;
  if (isBack && isEnough(step) && covers().length === 1) {
    here = step;
    leaveCover();
    if (here !== step || !isCovered()) return;
    here = left;
  } else isLeaving = isBack;
  history.go(left - step);
}

/** An entry that shows nothing new is passed over, and before the first one lies the way out of the app. */
function turnTo(step: number): void {
  const { slides, activeIndex } = mySwiper as Swiper;
  const isBack = step < here;
  const isPassed = isBack && isEnough(step);
  here = step;
  // The pages may have made room for another app, which hasn't come yet.
  if (isPassed && presentTrip()) vrel.plugins.swiper.home();
  else if (isPassed) history.back();
  else {
    const reachable = (isBack ? slides.slice(0, activeIndex + 1) : slides).filter((page) => numberOf(page) <= step);
    if (reachable.length) mySwiper?.slideTo(reachable.length - 1);
    else {
      stayHere();
      vrel.app.isApp();
    }
  }
}
