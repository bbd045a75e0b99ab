import { findText } from '../../../pure/find-text';
import { parseJson } from '../../../pure/json';
import { attr } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { join, part } from '../../ui/elements/part';
import { columns } from '../renderer/columns';
import { forAllRows } from '../renderer/copies';
import { onOwnTap } from '../renderer/on-tap';
import { addButton, blocks } from './blocks';

type Template = (id: unknown, article: JQuery) => JQuery;

interface Parts {
  hasPrice?: boolean;
  colour?: string;
  /** A row above the buttons. */
  row?: () => JQuery;
  /** The button says the same for all articles, whatever words they have of their own. */
  isUniform?: boolean;
}

/** Makes the template of an article that a guest can order, book or ask for. `words` name its button's text and icon. */
function orderable(words: string[], { hasPrice, colour = 'button-green', row, isUniform }: Parts = {}): Template {
  return forAllRows((id, article) => {
    blocks.getPicture(id, article);
    blocks.getTextContainer(id, article);
    blocks.getRatingResults(id, article);
    if (hasPrice) blocks.getPricing(id, article);
    if (row) join(article, row());
    const soldOut = `getSoldOutText(${columns.getColumnName('disabled')})`;
    join(article, part('div', 'sold_out', { class: 'ion-close-circled', 'v-text': soldOut }));
    blocks.getButtonContainer(id, article);
    const [key, classes] = words;
    const content = isUniform && `${icon(classes, { 'data-designer': 'button_icon' })} ${label(key, null, true)}`;
    const bound = isUniform ? null : { ':html': `getButtonLabel(${words.map((word) => JSON.stringify(word))})` };
    return addButton(
      article,
      attr(vrel.ele.btn(colour, content), { designer: 'button', ...bound, ...onOwnTap('btn') }),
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
  calendar_free: (id: unknown, article: JQuery): JQuery =>
    orderable([isKnown('calendar_reserve') ? 'calendar_reserve' : 'find_appointment', CALENDAR])(id, article),
  calendar_rc: orderable(['send_request', CALENDAR]),
  event: orderable(['buy', 'ion-pricetag']),
  events_category: orderable(['buy', 'ion-pricetag']),
  request: orderable(['send_request', 'ion-paper-airplane'], { colour: 'button-blue' }),
};

function duration(): JQuery {
  const minutes = `<span v-text="${columns.getColumnName('article_duration')}"></span>`;
  const clock = icon('ion-ios-clock-outline', { 'data-designer': 'article_duration_icon' });
  return part('div', 'article_duration', {}, `${clock} ${minutes} min`);
}

function priceUnit(): JQuery {
  return part('div', 'article_duration', { 'v-text': `getPriceUnit(${columns.getColumnName('otherOpts')})` });
}

/** What the price is for: an hour, a day, ... */
export function getPriceUnit(options: unknown): string {
  const key = `calendar_price_per_${parseJson(options).calendar_flex_price_type}`;
  return isKnown(key) ? label(key) : '';
}
