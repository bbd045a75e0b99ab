import { findText } from '../../../pure/find-text';
import { parseJson } from '../../../pure/json';
import { btn } from '../../ui/elements/button';
import { attr } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { join, part } from '../../ui/elements/part';
import { forAllRows } from '../renderer/copies';
import type { Drawing } from '../renderer/drawing';
import { onOwnTap } from '../renderer/on-tap';
import { addBlock, type Template } from '../renderer/template';
import { addButton, type blocks } from './blocks';

interface Parts {
  hasPrice?: boolean;
  colour?: string;
  /** A row above the buttons. */
  row?: (drawing: Drawing) => JQuery;
  /** The button says the same for all articles, whatever words they have of their own. */
  isUniform?: boolean;
}

/** Makes the template of an article that a guest can order, book or ask for. `words` name its button's text and icon. */
function orderable(words: string[], { hasPrice, colour = 'button-green', row, isUniform }: Parts = {}): Template {
  return forAllRows((article, drawing) => {
    const add = (block: keyof typeof blocks): JQuery => addBlock('articles', block, article, drawing);
    add('getPicture');
    add('getTextContainer');
    add('getRatingResults');
    if (hasPrice) add('getPricing');
    if (row) join(article, row(drawing));
    const soldOut = `getSoldOutText(${drawing.column('disabled')})`;
    join(article, part('div', 'sold_out', { class: 'ion-close-circled', 'v-text': soldOut }));
    add('getButtonContainer');
    const [key, classes] = words;
    const content = isUniform && `${icon(classes, { 'data-designer': 'button_icon' })} ${label(key, null, true)}`;
    const given = words.map((word) => JSON.stringify(word));
    const bound = isUniform ? null : { ':html': `getButtonLabel(${given})` };
    const name = `withName(${isUniform ? `label(${given[0]})` : `getButtonText(${given})`})`;
    return addButton(
      article,
      attr(btn(colour, content), {
        designer: 'button',
        'v-bind:aria-label': name,
        ...bound,
        ...onOwnTap(drawing.args, 'btn'),
      }),
    );
  });
}

/** Some words come with the plug-in that they belong to. */
const isKnown = (key: string): boolean => findText(key, languages.activeLang) !== undefined;

const CALENDAR = 'ion-ios-calendar-outline';

export const orderables = {
  default: orderable(['add', 'ion-ios-cart', 'ecommerce_default_btn_text'], { hasPrice: true }),
  articles_showcase: orderable(['add', 'ion-ios-cart'], { hasPrice: true, isUniform: true }),
  calendar_defined: orderable(['find_appointment', CALENDAR], { hasPrice: true, row: duration }),
  calendar_flex: orderable(['find_appointment', CALENDAR], { hasPrice: true, row: priceUnit }),
  calendar_free: (article: JQuery, drawing: Drawing): JQuery =>
    orderable([isKnown('calendar_reserve') ? 'calendar_reserve' : 'find_appointment', CALENDAR])(article, drawing),
  calendar_rc: orderable(['send_request', CALENDAR]),
  event: orderable(['buy', 'ion-pricetag']),
  events_category: orderable(['buy', 'ion-pricetag']),
  request: orderable(['send_request', 'ion-paper-airplane'], { colour: 'button-blue' }),
};

function duration({ column }: Drawing): JQuery {
  const length = column('article_duration');
  const minutes = `<span v-text="${length}"></span>`;
  const clock = icon('ion-ios-clock-outline', { 'data-designer': 'article_duration_icon' });
  return part(
    'div',
    'article_duration',
    { 'v-bind:class': `{ hidden: !${length} || ${length} == 0 }` },
    `${clock} ${minutes} min`,
  );
}

function priceUnit({ column }: Drawing): JQuery {
  return part('div', 'article_duration', { 'v-text': `getPriceUnit(${column('otherOpts')})` });
}

/** What the price is for: an hour, a day, ... */
export function getPriceUnit(options: unknown): string {
  const key = `calendar_price_per_${parseJson(options).calendar_flex_price_type}`;
  return isKnown(key) ? label(key) : '';
}
