import { compile } from '@vue/compiler-dom';
import * as Vue from 'vue';

export type Render = (scope: object, cache: unknown[]) => Vue.VNode;

const isBinding = (name: string): boolean => /^(v-|:|@|#)/.test(name);

const quote = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;');

/**
 * Takes the bindings out of an element and writes them as a template. The element and all inside it are kept, listeners
 * included: the template names them only by their place in `kept`, so that equal rows give equal templates.
 */
export function takeTemplate(element: Element, kept: Element[], live = liveElements(element)): string {
  // One becomes several: those must be made new.
  if (element.hasAttribute('v-for')) {
    element.remove();
    return element.outerHTML;
  }
  const place = kept.push(element) - 1;
  if (element.hasAttribute('v-pre') || !live.has(element)) return `<i key="${place}"/>`;

  const attributes = takeAttributes(element);
  const content = [...element.childNodes].map((node) => {
    if (node instanceof Element) return takeTemplate(node, kept, live);
    node.remove();
    return node instanceof Text ? quote(node.data) : '';
  });
  // The compiler leaves style and script elements out; the kept element stands in for whatever the template names.
  const tag = /^(style|script)$/.test(element.localName) ? 'i' : element.localName;
  return `<${tag} key="${place}"${attributes}${content.length ? `>${content.join('')}</${tag}>` : '/>'}`;
}

/** Those that have bindings, or hold an element that has. */
function liveElements(root: Element): Set<Element | null> {
  const live = new Set<Element | null>([root.parentElement]);
  for (const element of [root, ...root.querySelectorAll('*')])
    if (element.getAttributeNames().some(isBinding))
      for (let around: Element | null = element; !live.has(around); around = around?.parentElement ?? null)
        live.add(around);
  return live;
}

/** The bindings, and the plain class or style that a binding of the same name adds to. */
function takeAttributes(element: Element): string {
  const names = element.getAttributeNames();
  const bindings = names.filter(isBinding);
  const bound = bindings.join();
  const merged = names.filter((name) => /^(class|style)$/.test(name) && bound.includes(name));
  const text = [...merged, ...bindings].map((name) => ` ${name}="${quote(element.getAttribute(name) ?? '')}"`).join('');
  for (const name of bindings) element.removeAttribute(name);
  return text;
}

const renders = new Map<string, Render>();
const MOST = 500;

/**
 * Text between braces is text: names and comments of guests stand in these elements, and must never run as an
 * expression. So the compiler gets delimiters that nobody can type.
 */
const DELIMITERS: [string, string] = ['\u0001\u0002', '\u0002\u0001'];

export function compileOnce(template: string): Render {
  const known = renders.get(template);
  if (known) return known;
  if (renders.size >= MOST) renders.clear();
  const { code } = compile(template, { whitespace: 'preserve', delimiters: DELIMITERS, onError: console.warn });
  const render = new Function('Vue', code)(Vue) as Render;
  renders.set(template, render);
  return render;
}
