import { isUnset, type Unset } from '../pure/nothing';

declare global {
  interface JQuery {
    a(...content: any[]): this;
    p(...content: any[]): this;
    /** Whether the first element's content is larger than what shows of it. */
    overflown(): boolean;
    /** Scrolls smoothly until the target stands below the page's header. */
    scrollToNew(target: any, duration?: number, extra?: number): this;
    /** Scrolls at once until the target stands at the top, or `offset` below it. */
    scrollTo(target: any, duration?: unknown, offset?: number): this;
  }
}

/** Gives the page's element sets the methods that the app and its plug-ins call on them. */
export function extendElements(): void {
  $.fn.extend({ a: $.fn.append, p: $.fn.prepend, overflown, scrollToNew, scrollTo });
}

function overflown(this: JQuery): boolean {
  const [element] = this;
  return !!element && (element.scrollHeight > element.clientHeight || element.scrollWidth > element.clientWidth);
}

function scrollToNew(this: JQuery, target: any, duration?: number | Unset, extra?: number | Unset): JQuery {
  const gap = ($('div.header').height() ?? 0) + 50 + Number(extra || 0);
  const top = $(target).offset()?.top;
  return top === undefined ? this : this.animate({ scrollTop: top - gap }, isUnset(duration) ? 1000 : duration);
}

function scrollTo(this: JQuery, target: any, _duration?: unknown, offset = 0): JQuery {
  const top = $(target).offset()?.top;
  if (top === undefined) return this;
  // The page's own scroll position is part of every offset already.
  const start = this.is(':root') ? 0 : (this.scrollTop() ?? 0) - (this.offset()?.top ?? 0);
  return this.scrollTop(start + top - offset);
}

/** Whether the first element itself is hidden; what lies around it isn't asked. */
export function isHidden(selection: any): boolean {
  const [element] = $(selection) as JQuery;
  if (!element) return false;
  const { display, opacity, visibility } = getComputedStyle(element);
  return display === 'none' || opacity === '0' || visibility === 'hidden' || $(element).is('.displayNone, .vHidden');
}
