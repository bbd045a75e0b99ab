import { effectScope, queuePostFlushCb, ReactiveEffect, watch } from 'vue';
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

/**
 * Makes an element of the page live. It stays the same element; only its bindings are taken over. Instances are no
 * components of Vue: lists have hundreds of them, and would spend half of their time on what these need.
 */
export function createInstance(root: Element, options: InstanceOptions): Instance {
  const { data, created, mounted, updated } = options;
  const methods = options.methods || {};
  const drawParts = takeTemplate(root);
  // What the page's functions read past the instance must be observed as well, such as `locales` and `languages`.
  for (const value of Object.values(data)) observe(value);

  const effects = effectScope(true);
  const queue = (): void => queuePostFlushCb(update);
  const own = { $el: root, $set: set, $delete: del, $forceUpdate: queue, $destroy: () => effects.stop() };
  const instance = new Proxy({ data: observe(data), methods, own, bound: new Map() }, MEMBERS) as unknown as Instance;
  // A hook or a binding that fails must not stop the elements that come after this one.
  const run = (hook: Hook): void => vrel.try(() => hook && hook.call(instance), console.error);

  const effect = effects.run(() => {
    for (const [name, changed] of Object.entries(options.watch || {})) follow(instance, name, changed);
    return new ReactiveEffect(() => drawParts(instance));
  }) as ReactiveEffect;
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

/**
 * Data comes before a method of the same name. New members belong to the instance alone. Plug-ins hand methods on, to
 * timers and lists, and these still belong to their instance. Each is bound once, or no listener could be taken away.
 */
const MEMBERS: ProxyHandler<{ data: Bag; methods: Bag; own: Bag; bound: Map<unknown, unknown> }> = {
  has: ({ data, methods, own }, name) => name in data || name in methods || name in own,
  get({ data, methods, own, bound }, name: string, instance) {
    if (name in data) return data[name];
    if (!(name in methods)) return own[name];
    const method = methods[name];
    if (typeof method !== 'function') return method;
    // Not by `bind`: plug-ins keep members on their functions.
    if (!bound.has(method))
      bound.set(method, new Proxy(method, { apply: (_method, _owner, given) => method.apply(instance, given) }));
    return bound.get(method);
  },
  set({ data, own }, name: string, value) {
    (name in data ? data : own)[name] = value;
    return true;
  },
};

function follow(instance: Instance, name: string, changed: (...values: unknown[]) => void): void {
  watch(
    () => instance[name],
    (value, old) => changed.call(instance, value, old),
    { deep: 1 },
  );
}
