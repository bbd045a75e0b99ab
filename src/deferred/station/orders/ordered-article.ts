import { articles } from '../../../library/content/cache/articles';
import { newElement } from '../../../library/ui/elements/element';
import { escapeHtml } from '../../../pure/escape-html';
import type { OrderRow } from '../../../types/orders';

/** What a row orders. Of an article that is gone only its type is left. */
export const orderedArticle = ({ order_value, article_type }: OrderRow): Record<string, any> =>
  (order_value && kesto_get_localCache('articles', order_value)) || { article_type };

/** As markup. */
export function orderedName(order: OrderRow, whenGone?: string): string {
  if (order.order_value === 'auth') return label('auth_article');
  const name = orderedArticle(order).menu_name;
  return (
    (name && articles.article.getName(name)) ||
    whenGone ||
    escapeHtml(order.order_readable_name) ||
    newElement('em', label('unknown'))[0].outerHTML
  );
}
