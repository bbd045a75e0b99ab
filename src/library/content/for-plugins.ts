// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import type { Hook } from './view/view';
import { goLive } from './view/vue';

type Bag = Record<string, any>;

/** Makes an element live. With `default` as true it gets no more than its own data. */
export function newInstance(
  element: JQuery,
  data: Bag,
  methods?: Bag | Unset,
  watch?: Bag | Unset,
  type?: string | Unset,
  id?: any,
  created?: Hook,
  mounted?: Hook,
  updated?: Hook,
  opts?: { default?: boolean } | Unset,
): ReturnType<typeof goLive> {
  const hasOwnDataOnly = !!opts && opts.default === true;
  return goLive(element, { data, methods, watch, type, id, created, mounted, updated, hasOwnDataOnly });
}
