import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { articleKey } from '../../../../pure/rows/article';
import type { Id } from '../../../../types/content';
import { cache } from '../../../content/cache/cache';
import { play } from '../../../content/play';
import { vue } from '../../../content/view/vue';
import { statistic } from '../../../server/statistic';
import { showArticle } from './article-popup';

/** What takes the place of the usual taps. Each gets the article's id. */
interface ArticleTaps {
  article_click?: (id: Id) => void;
  desc_click?: (id: Id) => void;
  picture_click?: (id: Id) => void;
  /** A part whose tap nobody has taken over opens nothing, and leaves the tap to the article. */
  no_details?: boolean;
}

type Taps = Record<string, (this: any, ...args: any[]) => void>;

/** Draws an article whose parts answer taps as its kind does. */
export function getArticle(id: Id, container: JQuery, args?: ArticleTaps | null): void {
  const row = !isUnset(id) && kesto_get_localCache('articles', id);
  if (!row) return;
  const key = articleKey(row);
  play.article(id, container, { bind: { ...usualTaps(id, key, args ?? {}), ...tapsOfKind(key) } });
}

/** Presses the article's order button. */
export function clickArticle(id: Id): void {
  vrel.try(() => {
    const [element] = $('.kesto-element-articles').filter((_index, { dataset }) => dataset.id === String(id));
    vue.instances.articles[element.dataset.kestoInstance ?? ''].v.click_btn();
  });
}

const tapsOfKind = (key: string): Taps | undefined => own<any>(play.bindings.articles, key)?.MOBILE;

function usualTaps(id: Id, key: string, { article_click, desc_click, picture_click, no_details }: ArticleTaps): Taps {
  const tellMore = (): void => {
    if (locale(cache.get('articles', 'menu_desc', id))) showArticle(id);
  };
  /** Whoever takes over the tap on a part means that part alone, so the article doesn't hear of it. */
  const onPart = (taken: ArticleTaps['desc_click'], usual: () => void) => (event?: Event) => {
    if (taken) {
      event?.stopPropagation?.();
      taken(id);
    } else if (!no_details) usual();
  };
  return {
    element(...args) {
      if (article_click) {
        article_click(id);
        return;
      }
      statistic.add(`a:a:${id}`);
      // The plug-in of this kind may have come after the article was drawn.
      const tap = tapsOfKind(key)?.element;
      if (tap) vrel.try(() => tap.apply(this, args));
      else tellMore();
    },
    menu_desc: onPart(desc_click, () => showArticle(id, true)),
    menu_pics: onPart(picture_click, tellMore),
    rating_results() {},
  };
}
