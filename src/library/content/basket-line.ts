import type { Id } from '../../types/content';
import { attr } from '../ui/elements/element';
import { begin, type PlayArgs } from './renderer/args';
import { comeAlive } from './renderer/come-alive';
import { answerTaps, root } from './renderer/root';
import { steps } from './renderer/steps';

/** Draws a line of the basket. Its data is a record of its own, since an article may lie in the basket twice. */
export function drawBasketLine(articleId: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const data = { localCache: localCache.articles?.[articleId] };
  const line = answerTaps(steps.apply_args(root('articles', articleId, args), args), args);
  attr(line, { 'designer-group': 'basketItems' });
  const { basketItems } = vrel.play.templates.basketItems;
  const element = steps.kestoin_extensions('basketItem', basketItems(articleId, line, args), data);
  const kind = { type: 'basketItems', key: 'basketItems', id: articleId, data };
  return comeAlive(element, container, args, kind);
}
