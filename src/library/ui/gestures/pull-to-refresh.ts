import type { Unset } from '../../../pure/nothing';
import { runAll } from '../../../pure/run-all';
import { div } from '../elements/element';
import { claim, onTouches } from './touches';

type Refresh = () => void;

/** How far a list must be pulled, and the height of the strip above it by then. */
const ENOUGH = 350;
const STRIP = 80;
/** Up to here the finger may just be resting. */
const SLACK = 50;
/** A list that was just refreshed is left alone for a while. */
const PAUSE = 10_000;

/** Lists that fetch their rows anew when they are pulled down at their top. */
export const pullToRefresh = {
  /** What to run for each list, by the id that it carries. */
  instances: {} as Record<string, Refresh[]>,

  ele(elements: JQuery, scroller: JQuery | Unset, onRefresh: Refresh): void {
    for (const element of elements.toArray().map((one) => $(one))) {
      const known = pullToRefresh.instances[element.attr('data-ptr') ?? ''];
      if (known) known.push(onRefresh);
      else listenToPulls(element, scroller || $(), onRefresh);
    }
  },
};

function listenToPulls(element: JQuery, scroller: JQuery, onRefresh: Refresh): void {
  const id = random.string();
  element.attr('data-ptr', id);
  pullToRefresh.instances[id] = [onRefresh];
  const top = element.offset()?.top ?? 0;
  const overflow = scroller[0]?.style?.overflow ?? ''; // the window has no style
  let start: number | undefined;
  let distance = 0;
  let strip = $();

  const onStart = (event: TouchEvent): void => {
    const scrolls = scroller.length ? scroller : element.parents().addBack(); // the finger first scrolls back
    const isAtTop = scrolls.toArray().every((part) => Number($(part).scrollTop()) <= 0);
    const isFree = isAtTop && !element.hasClass('kesto-ptr-blocked');
    start = isFree ? event.touches[0].pageY : undefined;
    distance = 0;
  };
  const onMove = (event: TouchEvent): void => {
    if (start === undefined) return;
    distance = event.touches[0].pageY - start;
    if (distance > 0) claim(event);
    if (distance < SLACK) return;
    if (!strip.length)
      strip = div('', div('ptr-symbol'), { 'data-ptr-symbol': id }).css('top', top).insertAfter(element);
    const height = (distance * STRIP) / ENOUGH;
    const width = Math.max(0, ((height - SLACK) * ENOUGH) / STRIP);
    strip.css('height', height).toggleClass('reached', distance >= ENOUGH);
    strip.children().css({ width, left: (window.innerWidth - width) / 2 });
    scroller.css('overflow', 'hidden');
    moveTo(element, distance - SLACK);
  };
  const onEnd = (event: TouchEvent): void => {
    if (start === undefined) return;
    start = undefined;
    scroller.css('overflow', overflow);
    if (distance > ENOUGH && event.type === 'touchend') refresh(element, strip, id);
    else {
      element.css('top', '');
      strip.css('height', 0);
    }
  };

  onTouches(element[0], onStart, onMove, onEnd);
}

const moveTo = (element: JQuery, top: number): void => element[0].style.setProperty('top', `${top}px`, 'important');

/** The strip stays in sight for a moment, the list goes back to its place, and then the rows are fetched. */
function refresh(element: JQuery, strip: JQuery, id: string): void {
  moveTo(element, STRIP);
  strip.addClass('animate-refreshing');
  setTimeout(() => {
    strip.addClass('go').children().css({ left: '', width: '' });
    element.addClass('kesto-ptr-blocked kesto-ptr-restore-pull');
    setTimeout(() => moveTo(element, 0), 10);
    setTimeout(() => element.removeClass('kesto-ptr-restore-pull'), 310);
    setTimeout(() => element.removeClass('kesto-ptr-blocked'), PAUSE);
  }, 1000);
  setTimeout(() => {
    element.css('top', '');
    strip.css('height', 0).removeClass('animate-refreshing go reached');
    runAll(pullToRefresh.instances[id]);
  }, 1600);
}
