import { registered } from '../../../pure/registry';
import { press } from '../../ui/elements/as-button';
import { copier } from '../view/template';
import type { Args } from './args';
import { temp } from './state';

const uniform = new WeakSet<object>();

/** Marks a template that looks at nothing of a row but the names of its columns. */
export function forAllRows<Template extends object>(template: Template): Template {
  uniform.add(template);
  return template;
}

interface Kind {
  /** The name under which plug-ins extend these elements. */
  type: string;
  key: string;
  template: object;
}

/**
 * Long menus hold hundreds of elements that differ only in what their bindings say. So the first one is drawn, and the
 * others are copies, unless the template, a plug-in or the caller makes each of its own.
 */
export function drawOrCopy({ type, key, template }: Kind, id: unknown, args: Args, draw: () => JQuery): JQuery {
  const isSpecial = Object.keys(args).some((name) => /:|^(style|class|append)$/.test(name));
  if (isSpecial || !uniform.has(template) || registered('$KESTO_EXTEND_TEMPLATES', 'mobile', type)) return draw();
  const { no_ratings, no_pricing, no_buttons, bind } = args;
  const kind = [type, key, languages.activeLang, no_ratings, no_pricing, no_buttons, ...Object.keys(bind)].join();
  const copy = temp.copiers.get(kind) ?? copier(draw()[0]);
  temp.copiers.set(kind, copy);
  const element = copy();
  element.dataset.id = String(id);
  return $(element).on('keydown', '[role="button"]', press); // listeners aren't copied
}
