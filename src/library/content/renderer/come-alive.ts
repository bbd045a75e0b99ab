import type { Args } from './args';
import { steps } from './steps';

interface Kind {
  /** Names the registries, and the views of this kind. */
  type: string;
  /** Names the template within its type. */
  key: string;
  id: unknown;
  data: Record<string, any>;
}

type Hooks = Pick<Args, 'created' | 'mounted' | 'updated'>;

/** Puts a drawn element into its container and gives it its view. */
export function comeAlive(
  element: JQuery,
  container: JQuery | Element,
  args: Args,
  { type, key, id, data }: Kind,
  { created, mounted, updated }: Hooks = args,
): JQuery {
  const methods = steps.getMethods(type, key, args);
  const watchers = steps.getWatchers(type, key);
  steps.getData(data, type, key, args);
  if (args.prepend === true) $(container as Element).prepend(element);
  else $(container as Element).append(element);
  vrel.vue.new(element, data, methods, watchers, type, id, created, mounted, updated);
  return element;
}
