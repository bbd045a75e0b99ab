import type { ArticleRow } from '../../../types/content';
import { active } from '../../core/active';

/** Empties what the page holds of the content, before that of another view comes. */
export function resetLocalCache(
  options: { all?: boolean; global_settings?: unknown; keepActive?: boolean } | null = {},
): void {
  if (options?.all === true) {
    localCache = {};
    loc = [] as any;
    pics = [] as any;
    docs = [];
    videos = {};
  }
  nameAuthArticle();
  if (options?.global_settings) global_settings = {};
  if (options?.keepActive !== true) Object.assign(active, { offer_parent: 0, category: 0, offer: 0 });
}

/** Requests of guests who want to check in, and absences, look like articles to the station. */
export function loadFakeArticles(): void {
  localCache.articles ??= {};
  localCache.articles.auth ??= { article_type: 'request', menu_name: 'auth' } as ArticleRow;
  nameAuthArticle();
  localCache.articles.absence ??= { article_type: 'absence' } as ArticleRow;
}

/** Not in all languages: that would fetch their words. */
function nameAuthArticle(): void {
  locales.auth = { en: label('auth_article', 'en'), [languages.activeLang]: label('auth_article') };
}
