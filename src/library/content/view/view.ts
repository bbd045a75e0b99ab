import * as Vue from 'vue';
import type { Unset } from '../../../pure/nothing';
import { del, observe, set } from './observe';
import { takeTemplate } from './template';

type Bag = Record<string, any>;
export type Hook = (() => void) | Unset;

export interface InstanceOptions {
  data: Bag;
  methods?: Bag | Unset;
  watch?: Bag | Unset;
  created?: Hook;
  mounted?: Hook;
  updated?: Hook;
}

/** A live element: its data and methods as members, and what its owner may do to it. */
export type Instance = Bag & { $forceUpdate(): void; $destroy(): void };

// Exported, but missing in the package's types. Named one by one, so that the build can leave out what nobody uses.
const nodeOps: Bag = (Vue as Bag).nodeOps;
const patch: (...args: unknown[]) => void = (Vue as Bag).patchProp;

/** What the one renderer of all instances must know of the instance that it draws. */
interface Drawn {
  instance: Instance;
  /** The page's own elements, by their key in the template. */
  kept: Map<unknown, Element>;
  /** Stands in for a container: the instance's element stays where it is. */
  box: Element;
}
let drawn: Drawn;

const renderer = Vue.createRenderer<Node, Element>({
  ...(nodeOps as Vue.RendererOptions<Node, Element>),
  createElement: (tag, namespace, is, props) =>
    drawn.kept.get(props?.key) ?? nodeOps.createElement(tag, namespace, is, props),
  insert(child, parent, anchor) {
    const isInPlace = parent === drawn.box || (!anchor && child.parentNode === parent);
    if (!isInPlace) nodeOps.insert(child, parent, anchor);
  },
  patchProp,
});

/**
 * Makes an element of the page live. It stays the same element; only its bindings are taken over. Instances are no
 * components of Vue: lists have hundreds of them, and would spend half of their time on what these need.
 */
export function createInstance(root: Element, options: InstanceOptions): Instance {
  const { data, created, mounted, updated } = options;
  const methods = options.methods || {};
  const { render, kept } = takeTemplate(root);
  // What the page's functions read past the instance must be observed as well, such as `locales` and `languages`.
  for (const value of Object.values(data)) observe(value);

  const effects = Vue.effectScope(true);
  const queue = (): void => Vue.queuePostFlushCb(update);
  const own = { $el: root, $set: set, $delete: del, $forceUpdate: queue, $destroy: () => effects.stop() };
  const instance = new Proxy({ data: observe(data), methods, own }, MEMBERS) as unknown as Instance;
  // A hook or a binding that fails must not stop the elements that come after this one.
  const run = (hook: Hook): void => vrel.try(() => hook && hook.call(instance), console.error);

  const now: Drawn = { instance, kept, box: document.createElement('div') };
  const cache: unknown[] = [];
  const effect = effects.run(() => {
    for (const [name, changed] of Object.entries(options.watch || {})) follow(instance, name, changed);
    return new Vue.ReactiveEffect(() => {
      const content = render(instance, cache);
      drawn = now; // after the bindings were read: what they call may draw other instances
      renderer.render(content, now.box);
    });
  }) as Vue.ReactiveEffect;
  effect.scheduler = queue;
  const draw = (): void => run(() => effect.run());
  function update(): void {
    if (!effects.active) return;
    draw();
    run(updated);
  }

  run(created);
  draw();
  run(mounted);
  return instance;
}

/** Data comes before a method of the same name. New members belong to the instance alone. */
const MEMBERS: ProxyHandler<{ data: Bag; methods: Bag; own: Bag }> = {
  has: ({ data, methods, own }, name) => name in data || name in methods || name in own,
  get({ data, methods, own }, name: string) {
    if (name in data) return data[name];
    return name in methods ? methods[name] : own[name];
  },
  set({ data, own }, name: string, value) {
    (name in data ? data : own)[name] = value;
    return true;
  },
};

function follow(instance: Instance, name: string, changed: (...values: unknown[]) => void): void {
  Vue.watch(
    () => instance[name],
    (value, old) => changed.call(instance, value, old),
    { deep: 1 },
  );
}

/** Handlers run with the instance. False takes an attribute away, save where it is a value of its own. */
function patchProp(element: Element, name: string, old: any, value: any, namespace?: any, parent?: any): void {
  let next = value;
  if (typeof value === 'function') next = value.bind(drawn.instance);
  else if (value === false && !/^(contenteditable|draggable|spellcheck)$/.test(name)) next = null;
  // The most frequent one, which would else take a detour through a policy that the page doesn't have.
  if (name === 'innerHTML') writeMarkup(element, String(next ?? ''));
  else patch(element, name, old, next, namespace, parent);
}

/** Most texts that may hold markup hold none, and the parser is slow to find that out. */
function writeMarkup(element: Element, markup: string): void {
  if (/[<&\r]/.test(markup)) element.innerHTML = markup;
  else element.textContent = markup;
}

// A template that fails halfway would leave its block open, and that one collect all that is drawn later.
Vue.setBlockTracking(-1);
