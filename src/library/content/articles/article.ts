import { own } from '../../../pure/own';
import { articleKey } from '../../../pure/rows/article';
import type { Id } from '../../../types/content';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { drawOrCopy, hasOwnBlocks } from '../renderer/copies';
import { announceDrawing } from '../renderer/drawing';
import { pluginization } from '../renderer/extensions';
import { root } from '../renderer/root';
import { steps } from '../renderer/steps';
import { type Entry, fill } from '../renderer/template';
import { lend } from '../view/template';
import { blocks } from './blocks';

/** Draws an article, in the form that its type and options ask for. One of an unknown kind isn't shown. */
export function drawArticle(id: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery | undefined {
  const args = begin(given);
  const drawing = announceDrawing('articles', id, args);
  const { row: data, column } = drawing;
  const key: string = args.template || articleKey(data);
  data.real_type = key;
  const template = own<Entry>(vrel.play.templates.articles as Record<string, any>, key);
  if (typeof template !== 'function') return undefined;

  const draw = (): JQuery => {
    const element = fill(template, steps.apply_args(root('articles', id, args), args), drawing);
    const values = `${column('id_menu')}, ${JSON.stringify(key)}`;
    return attr(element, {
      ':click': args.bind.element ? `element(${values})` : null,
      ':contextmenu': args.bind.contextmenu ? `click_contextmenu(${values}, $event)` : null,
      'designer-group': key,
      'v-bind:data-disabled': column('disabled'),
      'v-bind:data-requires-auth': `requiresAuth(${column('otherOpts')})`,
    });
  };
  const options = [key, args.no_ratings, args.no_pricing, args.no_buttons];
  const element = hasOwnBlocks('articles', blocks) ? draw() : drawOrCopy(template, drawing, 'article', options, draw);
  const { mounted, updated, created } = vrel.play;
  return comeAlive(
    lend(element, () => pluginization('article', element, args, data)),
    container,
    args,
    { type: 'articles', key, id, data },
    {
      mounted: args.mounted || own(mounted.articles, key),
      updated: own(updated.articles, key) || args.updated,
      created: own(created.articles, key) || args.created,
    },
  );
}
