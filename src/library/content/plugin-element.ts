import { attr } from '../ui/elements/element';
import { begin, type PlayArgs } from './renderer/args';
import { comeAlive } from './renderer/come-alive';
import { answerTaps, root } from './renderer/root';
import { steps } from './renderer/steps';

type Template = (id: any, element: JQuery, args: PlayArgs) => JQuery;

/** Draws an element of a type that a plug-in brings. Its template is the type's own, then that of the caller. */
export function drawPluginElement(
  type: string,
  table: string,
  id: any,
  container: JQuery | Element,
  given?: PlayArgs | null,
): JQuery {
  const args = begin(given);
  const data = steps.prepare(table, id);
  let element = steps.apply_args(root(type, id, args), args);
  attr(answerTaps(element, args), { 'designer-group': type });
  const ofType: unknown = (vrel.play.templates as Record<string, unknown>)[type];
  for (const template of [ofType, args.template])
    if (typeof template === 'function') element = (template as Template)(id, element, args);
  element = steps.kestoin_extensions(type, element, data);
  return comeAlive(element, container, args, { type, key: type, id, data });
}
