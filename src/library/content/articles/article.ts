import { own } from '../../../pure/own';
import { keyOf } from '../../../pure/rows/article';
import type { ArticleRow, Id } from '../../../types/content';
import { attr } from '../../ui/elements/element';
import { begin, type PlayArgs } from '../renderer/args';
import { columns } from '../renderer/columns';
import { comeAlive } from '../renderer/come-alive';
import { drawOrCopy } from '../renderer/copies';
import { pluginization } from '../renderer/extensions';
import { root } from '../renderer/root';
import { steps } from '../renderer/steps';

/** Draws an article, in the form that its type and options ask for. One of an unknown kind isn't shown. */
export function drawArticle(id: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery | undefined {
  const { getColumnName: column } = columns;
  const args = begin(given);
  const data: ArticleRow = steps.prepare('articles', id);
  const key: string = args.template || keyOf(data);
  data.real_type = key;
  const template: unknown = own(vrel.play.templates.articles as Record<string, unknown>, key);
  if (typeof template !== 'function') return undefined;

  const draw = (): JQuery => {
    const element: JQuery = template(id, steps.apply_args(root('articles', id, args), args), args);
    const values = `${column('id_menu')}, ${JSON.stringify(key)}`;
    return attr(element, {
      ':click': args.bind.element ? `element(${values})` : null,
      ':contextmenu': args.bind.contextmenu ? `click_contextmenu(${values}, $event)` : null,
      'designer-group': key,
      'v-bind:data-disabled': column('disabled'),
      'v-bind:data-requires-auth': `requiresAuth(${column('otherOpts')})`,
    });
  };
  const element = drawOrCopy({ type: 'article', key, template }, id, args, draw);
  const { mounted, updated, created } = vrel.play;
  return comeAlive(
    pluginization('article', element, args, data),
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
