import { begin, type PlayArgs } from '../../../library/content/renderer/args';
import { comeAlive } from '../../../library/content/renderer/come-alive';
import { newDrawing } from '../../../library/content/renderer/drawing';
import { answerTaps, root } from '../../../library/content/renderer/root';
import { steps } from '../../../library/content/renderer/steps';
import { fill } from '../../../library/content/renderer/template';
import { articleOf } from '../../../library/ordering/basket/entries';
import { attr } from '../../../library/ui/elements/element';
import type { Id } from '../../../types/content';
import { fillGoneLine } from './line-template';

/** Draws a line of the basket. Its data is a record of its own, since an article may lie in the basket twice. */
export function drawBasketLine(articleId: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const article = articleOf(articleId);
  const data = { localCache: article ?? {} };
  const line = answerTaps(steps.apply_args(root('articles', articleId, args), args), args);
  attr(line, { 'designer-group': 'basketItems' });
  const { basketItems } = vrel.play.templates.basketItems;
  const drawing = newDrawing(articleId, data, args);
  const element = article ? fill(basketItems, line, drawing) : fillGoneLine(line, drawing);
  const kind = { type: 'basketItems', key: 'basketItems', id: articleId, data, extendedAs: 'basketItem' };
  return comeAlive(element, container, args, kind);
}
