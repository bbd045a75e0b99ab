import { div, newElement } from '../../library/ui/elements/element';
import { icon } from '../../library/ui/elements/icon';

/** How work that waits for a connection is shown. People have typed its values: they are text. */
export const taskLines = {
  heading: (words: string): JQuery => div('kesto-task-line', newElement('strong', words)),

  pairs: (pairs: [name: string, value: unknown][]): JQuery[] =>
    pairs.map(([name, value]) =>
      div('kesto-task-line kesto-task-pair', [newElement('strong').text(name), newElement('span').text(asText(value))]),
    ),

  values: (values: unknown[]): JQuery[] =>
    values.map((value) =>
      div('kesto-task-line', [icon('ion-ios-arrow-right'), ' ', newElement('span').text(asText(value))]),
    ),
};

const asText = (value: unknown): string => (typeof value === 'object' ? JSON.stringify(value) : String(value));
