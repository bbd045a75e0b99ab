import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import { categoryType } from '../../../pure/rows/category';
import type { Id } from '../../../types/content';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { announceDrawing } from '../renderer/drawing';
import { pluginization } from '../renderer/extensions';
import { answerTaps, root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { type Entry, fill } from '../renderer/template';

/** Draws the tile of a category. Nothing is drawn, and true returned, when a plug-in has withdrawn its type. */
export function drawCategory(id: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery | true | undefined {
  const args = begin(given);
  const drawing = announceDrawing(args.dataSource || 'cats', id, args);
  const { row: data, column } = drawing;
  const type = categoryType(own(localCache.cats, id));
  if (type && registered('$KESTO_UNREGISTER_CATEGORY_PLAY', type)) return true;
  const key = type ?? 'cats';
  const template = own<Entry>(vrel.play.templates.cats as Record<string, any>, key);
  if (typeof template !== 'function') {
    console.warn('Missing Category Template Type:', key);
    return undefined;
  }

  const values = `${column('id_category')}, $event`;
  const tile = attr(answerTaps(root('categories', id, args), args, values), {
    ':contextmenu': args.bind.contextmenu ? `click_contextmenu(${values})` : null,
  });
  const element = attr(fill(template, steps.apply_args(tile, args), drawing), {
    'designer-group': key,
    'v-bind:data-requires-auth': `requiresAuth(${column('category_opts')})`,
  });
  return comeAlive(pluginization('category', element, args, data), container, args, { type: 'cats', key, id, data });
}
