import { attr } from '../ui/elements/element';
import { begin, type PlayArgs } from './renderer/args';
import { comeAlive } from './renderer/come-alive';
import { announceDrawing } from './renderer/drawing';
import { answerTaps, root } from './renderer/root';
import { steps } from './renderer/steps';
import { type Entry, fill } from './renderer/template';

/** Draws an element of a type that a plug-in brings. Its template is the type's own, then that of the caller. */
export function drawPluginElement(
  type: string,
  table: string,
  id: any,
  container: JQuery | Element,
  given?: PlayArgs | null,
): JQuery {
  const args = begin(given);
  const drawing = announceDrawing(table, id, args);
  let element = steps.apply_args(root(type, id, args), args);
  attr(answerTaps(element, args), { 'designer-group': type });
  const ofType: unknown = (vrel.play.templates as Record<string, unknown>)[type];
  for (const template of [ofType, args.template])
    if (typeof template === 'function') element = fill(template as Entry, element, drawing);
  return comeAlive(element, container, args, { type, key: type, id, data: drawing.row, extendedAs: type });
}
