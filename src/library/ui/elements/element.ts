import { isRecord } from '../../../pure/deep-merge';
import { isUnset, type Unset } from '../../../pure/nothing';
import { addTip } from './tip';

/** Markup text, an element, or a list of both. Markup is taken as it is: callers escape foreign text. */
export type Content = string | number | Element | JQuery<any> | Content[] | Unset;
export type Attributes = Record<string, any> | Unset;

/** An element of any tag. */
export function newElement(tag: string, content?: Content, classes?: string | Unset, attributes?: Attributes): JQuery {
  const element = document.createElement(tag);
  if (tag === 'a') element.setAttribute('href', '#');
  if (classes) element.className = classes.trim().replace(/\s+/g, ' ');
  // Lists may come in lists: a dialog puts its own parts around those of its caller.
  for (const item of Array.isArray(content) ? content.flat(9) : [content]) addContent(element, item);
  return setAttributes($(element), attributes);
}

/** Lists are made of thousands of elements: for new ones the page's own way is much quicker than that of `$`. */
export function addContent(element: Element, content: Content): void {
  if (isUnset(content)) return;
  if (content instanceof Node) element.append(content);
  else if (typeof content === 'object') element.append(...(content as JQuery).get());
  else if (/[<&]/.test(String(content))) {
    const template = document.createElement('template');
    template.innerHTML = String(content);
    element.append(template.content);
  } else element.append(String(content));
}

export function div(classes?: string | Unset, content?: Content, attributes?: Attributes): JQuery {
  return newElement('div', content, classes, attributes);
}

/** Sets each attribute; `tt` also gives the element a tooltip, on the side that `tt-pos` names. */
export function setAttributes(element: JQuery, attributes?: Attributes): JQuery {
  hintAttributes(element, attributes);
  if (isRecord(attributes) && 'tt' in attributes) addTooltip(element, attributes.tt);
  return element;
}

/** Sets each attribute; `tt` only becomes the browser's own hint. */
export function hintAttributes(element: JQuery, attributes?: Attributes): JQuery {
  if (!isRecord(attributes)) return element;
  element.attr(attributes);
  return 'tt' in attributes ? element.attr({ title: attributes.tt, alt: attributes.tt }) : element;
}

function addTooltip(element: JQuery, text: string): void {
  const show = element.attr('tt-show');
  addTip(element, element.attr('tt-pos') || 'right', text, !!show && show !== 'false' && show !== '0');
}

const EVENTS = new Set([':mouseover', ':keyup', ':blur', ':change', ':contextmenu']);
const DESIGNER_NOTES = new Set(['designer-label', 'designer-icon', 'designer-title']);
const DESIGNER_MARKS = /^designer(-group|-disabled-styles|-state|-importants)?$/;

/** Writes what a template says of an element: bindings for its instance, marks for the designs, plain attributes. */
export function attr(element: JQuery, attributes?: Attributes): JQuery {
  for (const [key, value] of Object.entries(attributes || {})) {
    if (DESIGNER_NOTES.has(key)) continue;
    if (value === undefined || value === null) continue;
    // Lists have many of these: the page's own way is by far the quickest.
    element[0].setAttribute(attributeName(key), key === ':click' ? `click_${value}` : value);
  }
  return element;
}

function attributeName(key: string): string {
  if (DESIGNER_MARKS.test(key)) return `data-${key}`;
  if (key === ':html') return 'v-html';
  if (key === ':style') return 'v-bind:style';
  if (key === ':click') return 'v-on:click';
  return EVENTS.has(key) ? `v-on${key}` : key;
}
