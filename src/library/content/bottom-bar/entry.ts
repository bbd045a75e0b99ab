import { own } from '../../../pure/own';
import { part } from '../../ui/elements/part';

/** Makes the template of an entry of the app's own. Its word, what a tap does and when it shows say methods of its name. */
export const entryTemplate =
  (name: string, iconClasses: string, otherClasses = '') =>
  (bar: JQuery): JQuery =>
    bar.append(
      part(
        'div',
        `bar_${name}`,
        {
          class: 'kesto-element-bars-entry',
          ':click': name,
          'v-bind:class': `{ displayNone: !${name}_condition(global_settings), ${otherClasses} }`,
          ':style': '{ width: getWidth() }',
        },
        [
          part('i', 'bar_icon', { class: iconClasses, ':style': '{ backgroundColor: getIconColor() }' }),
          part('span', 'bar_text', { 'v-text': `${name}_getText()` }),
        ],
      ),
    );

/** The word of a key. The way back and the way in are also known in languages that the app doesn't speak otherwise. */
export const wordOf = (key: string, others: Record<string, string>): string =>
  own(others, languages.activeLang) ?? label(key);
