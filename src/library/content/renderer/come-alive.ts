import { lend } from '../view/template';
import { vue } from '../view/vue';
import type { Args } from './args';
import { steps } from './steps';

interface Kind {
  /** Names the registries, and the instances of this kind. */
  type: string;
  /** Names the template within its type. */
  key: string;
  id: unknown;
  data: Record<string, any>;
  /** The name under which plug-ins extend the element. They get it with its data complete. */
  extendedAs?: string;
}

type Hooks = Pick<Args, 'created' | 'mounted' | 'updated'>;

/** Puts a drawn element into its container and gives it its instance. */
export function comeAlive(
  drawn: JQuery,
  container: JQuery | Element,
  args: Args,
  { type, key, id, data, extendedAs }: Kind,
  { created, mounted, updated }: Hooks = args,
): JQuery {
  const methods = steps.getMethods(type, key, args);
  const watchers = steps.getWatchers(type, key);
  steps.getData(data, type, key, args);
  const element = extendedAs ? lend(drawn, () => steps.kestoin_extensions(extendedAs, drawn, data)) : drawn;
  const place = $(container as Element);
  if (args.prepend === true) place.prepend(element);
  // Only `$` runs scripts that a template brings; lists, which have none, draw faster without it.
  else if (element[0].querySelector('script')) place.append(element);
  else place[0]?.append(element[0]);
  vue.new(element, data, methods, watchers, type, id, created, mounted, updated);
  return element;
}
