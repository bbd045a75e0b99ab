import type { Id } from '../../types/content';

/** What the guest's platform remembers until the page is loaded again. */
export const temp_data = {
  intervals: { unbind_a_links: null as number | null },
  content: {
    /** Views whose intro slides are done, or "skipSlides" when none may show any more. */
    slidesFinished: [] as Id[] | 'skipSlides',
    /** Offers that have shown their description. */
    viewedDescriptions: {} as Record<string, true>,
  },
  app_view: {
    /** Each runs once, when the settings of the shown app are final. */
    getActiveAppView_callback: {} as Record<string, () => void>,
  },
};
