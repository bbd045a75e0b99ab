/** What is open. The pages say which member app of a group they belong to. */
export const active = {
  offer: 0 as number | string,
  article: 0 as number | string,
  /** The group offer whose members are listed. */
  offer_parent: 0 as number | string,
  category: 0 as number | string,
  page: 0 as any,
  /** A member app that counts as open before its first page is there. */
  override_hotel: null as string | null,

  /** The member app that is open, or 0. */
  hotel: (): string | 0 => active.override_hotel || shownMember(),
};

/** The member app whose page is shown, or 0. */
export function shownMember(): string | 0 {
  const page = $(shownPage() ?? []);
  const marks = [page.attr('data-hotel'), page.children('div#content').attr('data-active-hotel')];
  return marks.find((uid) => uid && uid !== '0') || 0;
}

/** The page that is shown, or is about to slide in. */
export const shownPage = (slider = mySwiper): HTMLElement | undefined => slider?.slides[slider.activeIndex];
