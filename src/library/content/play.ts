import { screens } from '../ui/screens';
import { drawArticle } from './articles/article';
import { drawBar } from './bottom-bar/bar';
import { cacheImage } from './cache-image';
import { drawCategory } from './categories/category';
import { styles } from './colour-sheet';
import { customDesign } from './designs/custom-design';
import { design } from './designs/design';
import { writer } from './designs/writer';
import { drawGroupTile } from './group-tiles/tile';
import { drawHeader } from './header/header';
import { drawHeading } from './headings/heading';
import { drawOffer } from './offers/offer';
import { drawPluginElement } from './plugin-element';
import { registries } from './registries';
import { columns } from './renderer/columns';
import { pluginization } from './renderer/extensions';
import { nestable, temp } from './renderer/state';
import { steps } from './renderer/steps';
import { drawSplashButton } from './splash-button';

/** Draws content: a row of the cache becomes an element that stays in step with it. */
export const play = {
  ...registries,

  article: nestable(drawArticle),
  category: nestable(drawCategory),
  offer: nestable(drawOffer),
  heading: nestable(drawHeading),
  /** Keeps the page's content below the header. */
  header_padding_interval: null as number | null,
  header: nestable(drawHeader),
  bar: nestable(drawBar),
  splash_button: nestable(drawSplashButton),
  hotel: nestable(drawGroupTile),
  kestoin: nestable(drawPluginElement),

  design,
  customDesign,
  styles,

  steps,
  pluginization,
  helpers: { ...columns, cacheImage },
  temp,
  ...screens,
  ...writer,
};
