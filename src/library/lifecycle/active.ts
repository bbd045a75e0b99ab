/** What is open. The page stack's slides say which member app of a group they belong to. */
export const active = {
  offer: 0 as number | string,
  article: 0 as number | string,
  /** The group offer whose members are listed. */
  offer_parent: 0 as number | string,
  category: 0 as number | string,
  page: 0 as any,
  /** A member app that counts as open before its first slide is there. */
  override_hotel: null as string | null,

  /** The member app that is open, or 0. */
  hotel(): string | 0 {
    if (active.override_hotel) return active.override_hotel;
    const slide = $(vrel.plugins.swiper.getActive());
    return slide.attr('data-hotel') || slide.children('div#content').attr('data-active-hotel') || 0;
  },
};
