import { blockHeader } from './block-header';
import { articles } from './cache/articles';
import { cache } from './cache/cache';
import { categories } from './cache/categories';
import { localCacheStore } from './cache/local-cache';
import { htmlGen } from './html-block';
import { pageStyle } from './page-style';
import { play } from './play';
import { vue } from './view/vue';

export const modules = {
  cache,
  localCache: localCacheStore,
  play,
  vue,
  header: blockHeader,
  htmlGen,
  style: pageStyle,
};

export const helpers = { ...articles, ...categories };
