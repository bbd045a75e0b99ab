import { begin, type PlayArgs } from '../../../library/content/renderer/args';
import { comeAlive } from '../../../library/content/renderer/come-alive';
import { drawOrCopy, hasOwnBlocks } from '../../../library/content/renderer/copies';
import { newDrawing } from '../../../library/content/renderer/drawing';
import { answerTaps, root } from '../../../library/content/renderer/root';
import { steps } from '../../../library/content/renderer/steps';
import { fill } from '../../../library/content/renderer/template';
import { articleOf } from '../../../library/ordering/basket/entries';
import { attr } from '../../../library/ui/elements/element';
import type { Id } from '../../../types/content';
import { writeCount } from './counter';
import { blocks, countOf, fillGoneLine, lineOptions } from './line-template';

/** The bindings of a line name no columns: its article is a member of its data. */
const NO_COLUMNS = {};

/** Draws a line of the basket. Its data is a record of its own, since an article may lie in the basket twice. */
export function drawBasketLine(articleId: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const article = articleOf(articleId);
  const data = { localCache: article ?? {} };
  const drawing = newDrawing(articleId, data, args, NO_COLUMNS);
  const { basketItems } = vrel.play.templates.basketItems;
  const draw = (): JQuery => {
    const line = answerTaps(steps.apply_args(root('articles', articleId, args), args), args);
    attr(line, { 'designer-group': 'basketItems' });
    return article ? fill(basketItems, line, drawing) : fillGoneLine(line, drawing);
  };
  const isOwn = !article || hasOwnBlocks('basketItems', blocks);
  const line = isOwn ? draw() : drawOrCopy(basketItems, drawing, 'basketItem', lineOptions(drawing), draw);
  const field = line[0].querySelector<HTMLInputElement>('.kesto-basket-counter input');
  if (field) writeCount(field, countOf(args));
  const kind = { type: 'basketItems', key: 'basketItems', id: articleId, data, extendedAs: 'basketItem' };
  return comeAlive(line, container, args, kind);
}
