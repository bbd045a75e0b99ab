import type { Text } from '../../../types/content';
import { part } from '../../ui/elements/part';

/** Makes the template of an entry of the app's own. What a tap does, and when it shows, say methods of its name. */
export const entryTemplate =
  (name: string, iconClasses: string, text: Text) =>
  (bar: JQuery): JQuery =>
    bar.append(
      part(
        'div',
        `bar_${name}`,
        {
          class: 'kesto-element-bars-entry',
          ':click': name,
          'v-bind:class': `{ displayNone: !${name}_condition(global_settings) }`,
          ':style': '{ width: getWidth() }',
        },
        [
          part('i', 'bar_icon', { class: iconClasses, ':style': '{ backgroundColor: getIconColor() }' }),
          part('span', 'bar_text').text(vrel.helpers.getText(text)),
        ],
      ),
    );
