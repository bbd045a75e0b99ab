import { registered } from '../../../pure/registry';
import { localizations } from '../../texts/localizations';
import { pressInside } from '../../ui/elements/as-button';
import { keepClick } from '../../ui/elements/button';
import { copier } from '../view/template';
import type { ColumnNames } from './columns';
import type { Drawing } from './drawing';
import { type Entry, type Template, templateOf } from './template';

/** What makes copies of a template's elements, by all in which their markup may differ. */
interface Copiers {
  /** The columns that their bindings name. */
  names?: ColumnNames;
  /** The words that their labels are taken from. Those of a language may come late. */
  words?: Record<string, string>;
  byKind: Map<string, () => HTMLElement>;
}

const uniform = new WeakMap<Template, Copiers>();

/** Marks a template that looks at nothing of a row but the names of its columns, and what its renderer names as options. */
export function forAllRows(template: Template): Template {
  uniform.set(template, { byKind: new Map() });
  return template;
}

/**
 * Long lists hold hundreds of elements that differ only in what their bindings say. So the first one is drawn, and the
 * others are copies, unless the template, a plug-in or the caller makes each of its own. `options` are all else that the
 * markup depends on. Plug-ins may extend each element under the name `extendedAs`, and then see its bindings.
 */
export function drawOrCopy(
  entry: Entry,
  { id, args, names }: Drawing,
  extendedAs: string,
  options: unknown[],
  draw: () => JQuery,
): JQuery {
  const template = templateOf(entry);
  const copiers = template && uniform.get(template);
  if (!copiers || Object.keys(args).some((name) => /:|^(style|class|append)$/.test(name))) return draw();
  const words = localizations[languages.activeLang];
  if (copiers.names !== names || copiers.words !== words) Object.assign(copiers, { names, words, byKind: new Map() });
  const taps = Object.keys(args.bind).filter((name) => args.bind[name]);
  const isExtended = !!registered('$KESTO_EXTEND_TEMPLATES', 'mobile', extendedAs);
  const kind = [languages.activeLang, isExtended, ...options, ...taps].join();
  const copy = copiers.byKind.get(kind) ?? copier(draw()[0], isExtended);
  copiers.byKind.set(kind, copy);
  const element = copy();
  element.setAttribute('data-id', String(id));
  // Listeners aren't copied. Those of buttons are missed only where a plug-in takes their bindings away.
  pressInside(element);
  for (const button of isExtended ? element.querySelectorAll('.kesto-btn') : []) $(button).on('click', keepClick);
  return $(element);
}

/** Whether a plug-in has replaced one of the blocks that a type's templates share. It may draw the values of the row. */
export function hasOwnBlocks(type: string, blocks: Record<string, Template>): boolean {
  const shared: Record<string, Entry> = (vrel.play.templates as Record<string, any>)[type]._all;
  return Object.entries(blocks).some(([name, block]) => templateOf(shared[name]) !== block);
}
