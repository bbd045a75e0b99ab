import { deepMerge } from '../../../pure/deep-merge';
import { temp } from './state';

type Hook = (this: any) => void;

/** What a caller may say of an element that it wants drawn. Each member whose name holds a colon is a binding. */
export interface PlayArgs {
  /** What the taps on the element's parts do. Each becomes a method of the instance, `click_<name>`. */
  bind?: Record<string, (this: any, ...args: any[]) => void>;
  style?: string;
  class?: string;
  append?: ((element: JQuery) => JQuery)[];
  prepend?: boolean;
  data?: Record<string, any>;
  methods?: Record<string, any>;
  created?: Hook;
  mounted?: Hook;
  updated?: Hook;
  [other: string]: any;
}

/** The args of one element. They are a copy, so that a caller may use the same ones for many elements. */
export type Args = PlayArgs & { bind: NonNullable<PlayArgs['bind']> };

/** Begins an element. Handlers of the type win over the caller's. */
export function begin(args?: PlayArgs | null, bindings?: PlayArgs['bind']): Args {
  const own = { ...args, bind: deepMerge({}, args?.bind, bindings) };
  temp.currentArgs = own;
  return own;
}
