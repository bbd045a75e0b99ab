import { registered } from '../../../pure/registry';
import { press } from '../../ui/elements/as-button';
import type { ColumnNames } from '../renderer/columns';
import type { Drawing } from '../renderer/drawing';
import { type Entry, type Template, templateOf } from '../renderer/template';
import { copier } from '../view/template';
import { blocks } from './blocks';

/** What makes copies of a template's articles, by all in which their markup may differ. */
interface Copiers {
  /** The columns that their bindings name. */
  names?: ColumnNames;
  byKind: Map<string, () => HTMLElement>;
}

const uniform = new WeakMap<Template, Copiers>();

/** Marks a template that looks at nothing of a row but the names of its columns. */
export function forAllRows(template: Template): Template {
  uniform.set(template, { byKind: new Map() });
  return template;
}

/**
 * Long menus hold hundreds of articles that differ only in what their bindings say. So the first one is drawn, and the
 * others are copies, unless the template, a plug-in or the caller makes each of its own.
 */
export function drawOrCopy(key: string, entry: Entry, { id, args, names }: Drawing, draw: () => JQuery): JQuery {
  const template = templateOf(entry);
  const copiers = template && uniform.get(template);
  const isSpecial = Object.keys(args).some((name) => /:|^(style|class|append)$/.test(name));
  if (!copiers || isSpecial || isChangedByPlugin()) return draw();
  if (copiers.names !== names) Object.assign(copiers, { names, byKind: new Map() });
  const { no_ratings, no_pricing, no_buttons, bind } = args;
  const kind = [key, languages.activeLang, no_ratings, no_pricing, no_buttons, ...Object.keys(bind)].join();
  const copy = copiers.byKind.get(kind) ?? copier(draw()[0]);
  copiers.byKind.set(kind, copy);
  const element = copy();
  element.dataset.id = String(id);
  return $(element).on('keydown', '[role="button"]', press); // listeners aren't copied
}

/** What a plug-in draws may hold the values of the row. */
function isChangedByPlugin(): boolean {
  const shared: Record<string, Entry> = vrel.play.templates.articles._all;
  const isReplaced = Object.entries(blocks).some(([name, block]) => templateOf(shared[name]) !== block);
  return isReplaced || !!registered('$KESTO_EXTEND_TEMPLATES', 'mobile', 'article');
}
