import type { ArticleRow } from '../../types/content';
import { parseJson } from '../json';
import { isMissing, isUnset } from '../nothing';

// What an article costs stands in `price.ts`.

/** Names the article's template and its taps: its type, and what its options refine it to. */
export function articleKey({ article_type, article_opts }: ArticleRow): string {
  const { type } = parseJson(article_opts);
  if (article_type === 'widget') return `widget_${type}`;
  return isUnset(type) || type === 'code' ? article_type : `${article_type}_${type}`;
}

/** What counts for an order: a column may be overridden by its twin with the prefix "set_". */
export function settingOf(article: Partial<ArticleRow>, column: 'article_type' | 'article_opts' | 'otherOpts'): any {
  const override = article[`set_${column}`];
  return isUnset(override) ? article[column] : override;
}

/** Other types are there to be read, or bring their own way to be booked. */
export function hasOrderableType({ article_type }: ArticleRow): boolean {
  return ['request', 'default', 'reservation'].includes(article_type);
}

/** A document, a widget or an owner's code is there to be looked at, and has no order button. */
export function isOnlyShown({ article_type }: ArticleRow): boolean {
  return ['download', 'widget', 'code'].includes(article_type);
}

export function isSoldOut({ disabled }: Pick<ArticleRow, 'disabled'>): boolean {
  return Number(disabled) === 1;
}

/** A rating is stored as its average, a colon and how many gave one. Older ones don't say how many. */
export function ratingOf({ rating_results }: Pick<ArticleRow, 'rating_results'>): { average: number; count?: number } {
  const [average, count] = String(rating_results ?? '').split(':');
  return {
    average: Number.parseFloat(average) || 0,
    count: isMissing(count) ? undefined : Number.parseInt(count, 10) || 0,
  };
}

/** Whether there is a rating that guests may see. */
export function showsRating(article: Pick<ArticleRow, 'rating_results' | 'rating_public'>): boolean {
  const { average, count } = ratingOf(article);
  const isPublic = isMissing(article.rating_public) || Number(article.rating_public) !== 0;
  return isPublic && average !== 0 && count !== 0;
}
