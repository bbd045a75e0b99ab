import { own } from '../../pure/own';
import type { Id } from '../../types/content';
import { attr } from '../ui/elements/element';
import { begin, type PlayArgs } from './renderer/args';
import { comeAlive } from './renderer/come-alive';
import { newDrawing } from './renderer/drawing';
import { answerTaps, root } from './renderer/root';
import { steps } from './renderer/steps';
import { fill } from './renderer/template';

/** Draws a line of the basket. Its data is a record of its own, since an article may lie in the basket twice. */
export function drawBasketLine(articleId: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const data = { localCache: own(localCache.articles, articleId) };
  const line = answerTaps(steps.apply_args(root('articles', articleId, args), args), args);
  attr(line, { 'designer-group': 'basketItems' });
  const { basketItems } = vrel.play.templates.basketItems;
  const element = fill(basketItems, line, newDrawing(articleId, data, args));
  const kind = { type: 'basketItems', key: 'basketItems', id: articleId, data, extendedAs: 'basketItem' };
  return comeAlive(element, container, args, kind);
}
