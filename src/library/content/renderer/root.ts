import { asButton } from '../../ui/elements/as-button';
import { attr } from '../../ui/elements/element';
import type { Args } from './args';

/** The element that stands for one record. Designs find it by its class and its id. */
export function root(kind: string, id: unknown, args: Args): JQuery {
  const element = document.createElement('div');
  element.className = `kesto-element-${kind}`;
  element.dataset.id = String(id);
  if (args.style) element.setAttribute('style', args.style);
  return $(element);
}

/** Makes the whole element a button, if its caller says what a tap does. `values` are those that the handler gets. */
export function answerTaps(element: JQuery, args: Args, values = ''): JQuery {
  return args.bind.element ? attr(asButton(element), { ':click': `element(${values})` }) : element;
}
