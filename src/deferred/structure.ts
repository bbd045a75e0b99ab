import { compile } from '@vue/compiler-dom';
import * as Vue from 'vue';
import { type Draw, isBinding, MISSING, write } from '../library/content/view/bindings';
import { guarded } from '../pure/run-all';

type Render = (this: object, scope: object, cache: unknown[]) => Vue.VNode;

/** What the one renderer must know of the element that it draws. */
interface Drawn {
  instance: object;
  /** The page's own elements, by their key in the template. */
  kept: Map<unknown, Element>;
  /** Those whose whole content the template writes, each time they come. */
  refilled: Set<Element>;
  /** Stands in for a container: the element stays where it is. */
  box: Element;
}
let drawn: Drawn;

// Exported, but missing in the package's types.
const { nodeOps } = Vue as Record<string, any>;

const renderer = Vue.createRenderer<Node, Element>({
  ...(nodeOps as Vue.RendererOptions<Node, Element>),
  createElement(tag, namespace, is, props) {
    const element = drawn.kept.get(props?.key) ?? nodeOps.createElement(tag, namespace, is, props);
    if (drawn.refilled.has(element)) element.textContent = '';
    return element;
  },
  insert(child, parent, anchor) {
    const isInPlace = parent === drawn.box || (!anchor && child.parentNode === parent);
    if (!isInPlace) nodeOps.insert(child, parent, anchor);
  },
  patchProp(element, name, old, value) {
    write(element, name, old, typeof value === 'function' ? value.bind(drawn.instance) : value);
  },
});

// A template that fails halfway would leave its block open, and that one collect all that is drawn later.
Vue.setBlockTracking(-1);

/**
 * Makes an element live whose parts come and go. Vue draws it, with the page's own elements wherever the template names
 * one of them.
 */
export function takeStructure(root: Element): Draw {
  const now = { kept: new Map<string, Element>(), refilled: new Set<Element>(), box: document.createElement('div') };
  for (const element of [root, ...root.querySelectorAll('*')]) for (const each of element.attributes) guard(each);
  const render = compileTemplate(templateOf(root, now));
  const cache: unknown[] = [];
  return (instance) => {
    const content = render.call(instance, instance, cache);
    drawn = { ...now, instance }; // after the bindings were read: what they call may draw other elements
    renderer.render(content, now.box);
  };
}

/** What it writes, shows or repeats. The part before "of" is kept. */
const READING = /^(v-if|v-else-if|v-for|v-text|v-html|v-bind:.+|:.+)$/;
const [SOURCE, WHOLE] = [/^(.*?\s(?:of|in)\s)(.+)$/s, /^()(.+)$/s];

/** Plug-ins write these: an expression that fails, or that nobody can read, counts as missing, and the others go on. */
function guard(attribute: Attr): void {
  if (!READING.test(attribute.name)) return;
  attribute.value = attribute.value.replace(attribute.name === 'v-for' ? SOURCE : WHOLE, (_all, before, expression) => {
    const isReadable = guarded(() => new Function(`(${expression}\n)`));
    return `${before}${isReadable ? `_guarded(() => (${expression}\n))` : 'undefined'}`;
  });
}

/** Writes the template of those elements that have bindings, or hold one that has, and takes the bindings away. */
function templateOf(node: Node, { kept, refilled }: Pick<Drawn, 'kept' | 'refilled'>): string {
  if (!(node instanceof Element)) return node instanceof Text ? quote(node.data) : '';
  if (node.hasAttribute('v-for')) return node.outerHTML; // one becomes several: those are made new
  const key = `kept-${kept.size}`;
  kept.set(key, node);
  if ([...node.children].some((child) => /v-(if|for)/.test(child.getAttributeNames().join()))) refilled.add(node);
  const names = node.getAttributeNames().filter((name) => isBinding(name) || /^(class|style)$/.test(name));
  const attributes = names.map((name) => ` ${name}="${quote(node.getAttribute(name) ?? '')}"`);
  const parts = [...node.childNodes].filter((child) => refilled.has(node) || isLive(child));
  const content = parts.map((child) => templateOf(child, { kept, refilled }));
  for (const name of names.filter(isBinding)) node.removeAttribute(name);
  // The compiler leaves style and script elements out; the kept element stands in for whatever the template names.
  const tag = /^(style|script)$/.test(node.localName) ? 'i' : node.localName;
  return `<${tag} key="${key}"${attributes.join('')}${content.length ? `>${content.join('')}</${tag}>` : '/>'}`;
}

const isLive = (node: Node): boolean =>
  node instanceof Element &&
  [node, ...node.querySelectorAll('*')].some((element) => element.getAttributeNames().some(isBinding));

const quote = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;');

/**
 * Text between braces is text: names and comments of guests stand in these elements, and must never run as an
 * expression. So the compiler gets delimiters that nobody can type.
 */
const DELIMITERS: [string, string] = ['\u0001\u0002', '\u0002\u0001'];

function compileTemplate(template: string): Render {
  const options = { whitespace: 'preserve', delimiters: DELIMITERS, runtimeGlobalName: '_given' } as const;
  const { code } = compile(template, { ...options, onError: console.warn });
  return new Function('_given', '_guarded', 'missing', `with (missing) { ${code} }`)(Vue, guarded, MISSING);
}
