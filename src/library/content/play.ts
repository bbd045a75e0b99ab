import { drawArticle } from './articles/article';
import { drawBasketLine } from './basket-line';
import { cacheImage } from './cache-image';
import { drawCategory } from './categories/category';
import { drawGroupTile } from './group-tiles/tile';
import { drawHeading } from './headings/heading';
import { drawOffer } from './offers/offer';
import { drawPluginElement } from './plugin-element';
import { registries } from './registries';
import { columns } from './renderer/columns';
import { pluginization } from './renderer/extensions';
import { screens } from './renderer/screens';
import { temp } from './renderer/state';
import { steps } from './renderer/steps';
import { drawSplashButton } from './splash-button';
import { styles } from './styles';

/** Draws content: a row of the cache becomes an element that stays in step with it. */
export const play = {
  ...registries,

  article: drawArticle,
  category: drawCategory,
  offer: drawOffer,
  heading: drawHeading,
  splash_button: drawSplashButton,
  hotel: drawGroupTile,
  basketItem: drawBasketLine,
  kestoin: drawPluginElement,

  steps,
  pluginization,
  helpers: { ...columns, cacheImage },
  styles,
  temp,
  ...screens,
};
