import type { Id } from '../../../types/content';
import { toast } from '../../ui/toast';

/** A press on "Add". The plug-in that takes it may still be on its way. */
export function orderArticle(articleId: Id): void {
  if (kesto_function_exists('articles', 'orderArticle')) kesto_call_function('articles', 'orderArticle', { articleId });
  else toast.new(label('order_try_later'), globalThis.icon.danger, 'danger');
}
