import { asText } from '../../src/pure/as-text';
import { parseJson } from '../../src/pure/json';
import { own } from '../../src/pure/own';
import { hasOwnRules, ruleName } from '../../src/pure/rows/offer';
import type { App } from './apps';
import type { Row } from './content';

/** What keeps an article from being ordered, as the client names it. */
export function articleFault({ content }: App, id: string): 'not_found' | 'deleted' | 'disabled' | undefined {
  const article = own(content.articles, id);
  const offer = article && own(content.offers, article.id_menu_cart);
  if (!offer) return 'not_found';
  return (['deleted', 'disabled'] as const).find((fault) => Number(article[fault]) || Number(offer[fault]));
}

/** Whether the customer has passed one alternative of the rules of each offer that the articles belong to. */
export function areRulesPassed(
  { content }: App,
  articles: string[],
  offerId: string,
  list: 'in' | 'out',
  passed: Row,
): boolean {
  const offers = articles.map((id) => content.offers[content.articles[id].id_menu_cart]);
  const ruling = offers.map((offer) => (hasOwnRules(offer) ? offer : own(content.offers, offerId)));
  return [...new Set(ruling)].every((offer) => {
    const alternatives: (Row | null)[] = Object.values(parseJson(offer?.publicOpts)[list] ?? {});
    if (list === 'in' && !alternatives.length) return true;
    return alternatives.some((rules) => {
      const names = Object.keys(rules ?? {}).map(ruleName);
      return names.length > 0 && names.every((name) => own(passed, name));
    });
  });
}

/** What a station can block, and the member of the customer's data that tells it. */
const BLOCKED_BY = { email: 'fb_uid', DEVICE_ORIGIN: 'DEVICE_ORIGIN', phoneNumber: 'phoneNumber' };

const blockKeys = (data: Row): Record<string, string | undefined> =>
  Object.fromEntries(
    Object.entries(BLOCKED_BY).map(([type, name]) => [type, data[name] && `${type} ${asText(data[name])}`]),
  );

/** False when the data don't hold what shall be blocked. */
export function block({ blocked }: App, data: Row, type: string): boolean {
  const key = own(blockKeys(data), type);
  if (key) blocked.add(key);
  return !!key;
}

export const isBlocked = ({ blocked }: App, data: Row): boolean =>
  Object.values(blockKeys(data)).some((key) => key && blocked.has(key));
