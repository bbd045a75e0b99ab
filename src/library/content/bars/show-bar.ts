import { active } from '../../core/active';
import { auth } from '../../identity/auth';
import type { Args } from '../renderer/args';
import { comeAlive } from '../renderer/come-alive';
import { entryMethods } from './bar-methods';
import { followPages } from './follow-pages';

interface BarOptions {
  /** Names the page that is open. */
  page: string;
  /** The state in which designs find the bar, and to which it returns. */
  state: string;
  /** What the instance holds beside the state of the page. */
  data: Record<string, unknown>;
  /** Entries whose methods are called by others, and not by the bar. */
  apart?: string[];
  mounted: (instance: any) => void;
}

/** Puts a drawn bar on the page, alive with the methods of all its entries. */
export function showBar(
  kind: 'bars' | 'headers',
  element: JQuery,
  container: JQuery,
  args: Args,
  { page, state, data, apart, mounted }: BarOptions,
): JQuery {
  args.methods = { ...args.methods, ...entryMethods(kind, apart) };
  args.data = { ...args.data, defaultState: state, minimized_state: state };
  const shared = {
    global_settings,
    active,
    firebase: auth,
    whitelabel,
    mySwiper: globalThis.mySwiper ?? null,
  };
  const hooks = {
    created: args.created,
    mounted(this: any) {
      mounted(this);
      followPages();
    },
    updated: args.updated,
  };
  return comeAlive(element, container, args, { type: kind, key: kind, id: page, data: { ...shared, ...data } }, hooks);
}
