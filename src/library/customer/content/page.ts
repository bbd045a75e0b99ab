import { own } from '../../../pure/own';
import { isMenu } from '../../../pure/rows/offer';
import type { Id } from '../../../types/content';
import { active } from '../../core/active';
import { asButton } from '../../ui/elements/as-button';
import { div } from '../../ui/elements/element';
import { guardPresses } from '../../ui/guard-presses';
import { swiper } from '../../ui/pages';

/** Which part of the content a page shows. */
export interface Place {
  /** The group whose members are listed, or in which the offer was found; 0 is the top. */
  parent: Id;
  offer: Id;
  /** 0 is the offer's own level. */
  category: Id;
}

/** By the id of their row. */
type Elements = Map<string, HTMLElement | undefined>;

/** Opens a page that says what it shows: its updates, and designs, go by that. Returns its content area. */
export function newPage(place: Place, stay = false): JQuery {
  swiper.new({ ...attributesOf(place), ...(stay && { stay }) });
  const offer = own(localCache.offers, place.offer);
  // Menus share their design with the lists; other kinds have pages of their own look.
  if (offer?.cart_type && !isMenu(offer))
    container.parent().attr('data-designer-group', `containers-${offer.cart_type}`);
  return container;
}

/** Takes an element that is there already in place of a new page. */
export function reusePage(element: JQuery, place: Place): JQuery {
  return element.empty().attr(attributesOf(place));
}

const attributesOf = ({ parent, offer, category }: Place): Record<string, string | number> => ({
  'data-offer-parent': parent,
  'data-offer': offer,
  'data-category': category,
  'data-hotel': active.hotel(),
  'data-id': [parent, offer, category].join('-'),
});

export function placeOf(page: JQuery): Place {
  const read = (name: string): string => page.attr(`data-${name}`) ?? '';
  return { parent: read('offer-parent'), offer: read('offer'), category: read('category') };
}

/** A new page takes the place of those behind the active one. */
export function leaveLaterPages(): void {
  // Scrolling lays the page out, and before the first one there is nothing to scroll.
  if (mySwiper?.slides.length) document.documentElement.scrollTop = 0;
  swiper.delete_all_from_here();
}

/** Short pages fill the window too. */
export const fillWindow = (page: JQuery): JQuery => page.css('min-height', window.innerHeight - 250);

/** Draws a page into the same element again, whenever that is asked for. */
export function onRecreate(page: JQuery, draw: () => void): void {
  page.off('recreate').on('recreate', draw);
}

/**
 * Brings the elements of a page in line with the ids that belong on it, and returns them in that order. Those that stay
 * are left alone.
 */
export function keepElements(
  page: JQuery,
  kind: 'offers' | 'categories' | 'articles',
  ids: string[],
  draw: (id: string) => void,
): Elements {
  const elements = (): Map<string, HTMLElement> =>
    new Map(
      [...page.find(`div.kesto-element-${kind}`), ...page.children(`[data-stands-for^="${kind} "]`)].map((element) => [
        element.dataset.standsFor?.split(' ')[1] ?? element.dataset.id ?? '',
        element,
      ]),
    );
  const present = elements();
  guardPresses(page[0]);
  const wanted = new Set(ids);
  for (const [id, element] of present) if (!wanted.has(id)) $(element).remove();
  // Plug-ins draw and extend them: one that fails must not cost the guest the rest of the menu.
  for (const id of wanted) {
    if (present.has(id)) continue;
    const { lastElementChild: before } = page[0];
    vrel.try(() => draw(id), console.error);
    // They may also wrap an element, put another in its place, or add something beside it.
    const made = before ? $(before).nextAll() : page.children();
    if (!made.is(`div.kesto-element-${kind}[data-id]`)) made.first().attr('data-stands-for', `${kind} ${id}`);
  }
  const drawn = elements();
  return new Map([...wanted].map((id) => [id, drawn.get(id)]));
}

/**
 * Puts the elements of `keepElements` in their order, save for those that are to come last. They are moved only when they
 * must be: players in them would stop.
 */
export function arrange(page: JQuery, kept: Elements[], last: (HTMLElement | undefined)[] = []): void {
  const all = kept.flatMap((elements) => [...elements.values()]);
  const order = sortLast(all, last);
  const isKept = (child: any): boolean => order.has(child);
  let next: Element | null = page.children().get().find(isKept) ?? null;
  for (const element of order) {
    if (element && element === next) next = element.nextElementSibling;
    else if (element) page[0].insertBefore(element, next);
  }
}

/** Leaves the order as it is, save for what is to come last. */
export function sortLast<Entry>(all: Entry[], last: Entry[]): Set<Entry> {
  const order = new Set(all);
  for (const entry of new Set(last)) if (order.delete(entry)) order.add(entry);
  return order;
}

/** A page on which this guest finds nothing says so, and leads back if there is a page before it. */
export function tellIfEmpty(page: JQuery): void {
  page.children('.kesto-empty').remove();
  const entries = page.children('[data-id], [data-stands-for]');
  if (entries.not('.kesto-element-headings, [data-requires-auth="true"]').length) return;
  const note = div('kesto-empty', label('no_offers_found'));
  if (page.parent().prev().length) asButton(note).on('click', () => mySwiper?.slidePrev());
  else note.children().remove();
  page.append(note);
}
