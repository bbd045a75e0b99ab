import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import { guarded } from '../../../pure/run-all';
import { asButton } from '../../ui/elements/as-button';
import type { Args } from '../renderer/args';
import { extendBy } from '../renderer/extensions';

/** Those that lead back and in always come first. */
const FIRST = ['back', 'checkin'];

/**
 * Puts the entries of the app and of plug-ins into a bar: first those that the owner has sorted, then the others. What
 * `others` names comes first when nobody has sorted anything.
 */
export function placeEntries(
  kind: 'bars' | 'headers',
  bar: JQuery,
  args: Args,
  sort: unknown,
  others: string[],
): JQuery {
  const templates: Record<string, unknown> = vrel.play.templates[kind];
  const extensions: Record<string, unknown> = registered('$KESTO_EXTEND_TEMPLATES', 'mobile', kind) ?? {};
  const sorted = isUnset(sort) ? others : String(sort).split(',');
  // These templates are no entries.
  const placed = new Set(kind === 'headers' ? ['_all', 'headers'] : ['_all']);
  let element = bar;
  const place = (name: string): void => {
    if (placed.has(name)) return;
    const template = own(templates, name);
    const extended =
      typeof template === 'function'
        ? (guarded(() => template(element)) ?? element)
        : extendBy(kind, name, element, args);
    if (!extended) return;
    placed.add(name);
    element = extended;
  };
  for (const name of [...FIRST, ...sorted, ...Object.keys(templates), ...Object.keys(extensions)]) place(name);
  for (const entry of element.find(`.kesto-element-${kind}-entry:not([role])`).get()) asButton($(entry));
  return element;
}
