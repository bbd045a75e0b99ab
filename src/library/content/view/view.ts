import * as Vue from 'vue';
import { del, observe, set } from './observe';
import { compileOnce, takeTemplate } from './template';

type Bag = Record<string, any>;
type Hook = () => void;

export interface ViewOptions {
  data: Bag;
  methods?: Bag;
  watch?: Bag;
  created?: Hook;
  mounted?: Hook;
  updated?: Hook;
}

/** A live element: its data and methods as members, and what its owner may do to it. */
export type View = Bag & { $forceUpdate(): void; $destroy(): void };

/** Exported, but missing in the package's types. */
const { nodeOps, patchProp: patch } = Vue as unknown as { nodeOps: Bag; patchProp(...args: unknown[]): void };

/** What the one renderer of all views must know of the view that it draws. */
interface Drawn {
  /** The page's own elements, by their place in the template. */
  kept: Element[];
  /** Stands in for a container: the view's element stays where it is. */
  box: Element;
  isAlive: boolean;
}
let drawn: Drawn;

const renderer = Vue.createRenderer<Node, Element>({
  ...(nodeOps as Vue.RendererOptions<Node, Element>),
  createElement: (tag, namespace, is, props) =>
    drawn.kept[Number(props?.key)] ?? nodeOps.createElement(tag, namespace, is, props),
  insert: (child, parent, anchor) => {
    if (parent !== drawn.box) nodeOps.insert(child, parent, anchor);
  },
  remove: (child) => {
    if (drawn.isAlive) nodeOps.remove(child);
  },
  patchProp,
});

/** Makes an element of the page live. It stays the same element; only its bindings are taken over. */
export function createView(root: Element, { data, methods, watch = {}, ...hooks }: ViewOptions): View {
  const own: Drawn = { kept: [], box: document.createElement('div'), isAlive: true };
  const render = compileOnce(takeTemplate(root, own.kept));
  const cache: unknown[] = [];
  let scope: object;

  const app = renderer.createApp({
    ...hooks,
    methods,
    watch: Object.fromEntries(Object.entries(watch).map(([name, handler]) => [name, { handler, deep: 1 }])),
    data() {
      // Reading the members makes them reactive too: `locales` and `languages` are shared by all views.
      Object.values(observe(data));
      return Vue.markRaw(data);
    },
    beforeCreate() {
      scope = scopeOf(this as unknown as Bag);
    },
    render() {
      drawn = own; // the changes follow at once, before another view can draw
      return render(scope, cache);
    },
  });
  const destroy = (): void => {
    own.isAlive = false;
    drawn = own;
    app.unmount();
  };
  Object.assign(app.config.globalProperties, { $set: set, $delete: del, $destroy: destroy });
  app.config.errorHandler = (error) => console.error(error);
  return app.mount(own.box) as unknown as View;
}

/** False takes an attribute away, save where it is a value of its own. */
function patchProp(element: Element, name: string, old: any, value: any, namespace?: any, parent?: any): void {
  const next = value === false && !/^(contenteditable|draggable|spellcheck)$/.test(name) ? null : value;
  // The most frequent one, which would else take a detour through a policy that the page doesn't have.
  if (name === 'innerHTML') element.innerHTML = next ?? '';
  else patch(element, name, old, next, namespace, parent);
}

/** Expressions find the view's members first, then the page's names; what neither knows is undefined. */
function scopeOf(view: Bag): object {
  return new Proxy(view, {
    has: (target, name) => name in target || (typeof name === 'string' && name[0] !== '_' && !(name in globalThis)),
    get: (target, name) => (typeof name === 'symbol' ? undefined : target[name]),
  });
}
