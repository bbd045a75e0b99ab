/** The page that is shown, or is about to slide in. */
export const openPage = (slider = mySwiper): HTMLElement | undefined => slider?.slides[slider.activeIndex];
