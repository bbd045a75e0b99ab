import { closeSlidesAndSidebar, slidesFinished } from '../slides/next-slide';
import { show_slide } from '../slides/slide';
import { createIndex } from './content-index';
import { show_content } from './content-page';
import { clickArticle, getArticle } from './elements/article';
import { getCategory } from './elements/category';
import { getOffer } from './elements/offer';
import { show_offers } from './offer-list';
import { finalize, prepare } from './prepare';
import { show } from './show';

/** The pages on which a guest browses, and the elements on them. */
export const content = {
  createIndex,
  prepare,
  show,
  show_offers,
  show_content,
  show_slide,
  finalize,
  helpers: { getArticle, getCategory, getOffer, slidesFinished, clickArticle, closeSlidesAndSidebar },
};
