import { getText } from '../../../library/core/get-text';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { readAmount } from '../../../pure/read-amount';
import { eachRegistered } from '../../../pure/registry';
import type { Renderer } from '.';
import { fitSoon } from './fit-height';

interface Kind {
  icon: string;
  title: string;
  format?: (value: any) => unknown;
}

const amount = (value: unknown): unknown => (value ? format.price(readAmount(value), true) : 0);
const money = (value: unknown): unknown => (value ? `${format.price(readAmount(value), true)} ${qk_currency}` : 0);
const price = (value: unknown): unknown => (value ? `${format.price(readAmount(value))} ${qk_currency}` : 0);
const rating = (value: unknown): unknown => (value ? format.round(value, 2) : 'N/A');

const BUILT_IN: Record<string, [picture: string, textKey: string, format?: Kind['format']]> = {
  amount: ['plan', 'value', amount],
  bad_amount: ['close', 'value', amount],
  revenue: ['plan', 'revenue', money],
  earnings: ['plan', 'earnings', money],
  payout: ['taxes', 'payout', money],
  tax: ['taxes', 'tax', money],
  discount: ['voucher', 'rabatt', money],
  count: ['query', 'results'],
  rating: ['star', 'rating', rating],
};

/** The figures that a table can show, with those that plug-ins have registered by now. */
export function statisticKinds(): Record<string, Kind> {
  const kinds: Record<string, Kind> = {};
  for (const [key, [picture, textKey, format]] of Object.entries(BUILT_IN))
    kinds[key] = { icon: `kesto-icon-${picture}`, title: label(textKey), format };
  eachRegistered('$KESTO_REGISTER_QABLE_STATISTIC', ({ icon, title, format }, key) => {
    kinds[key] = { icon, title: getText(title, true), format: format === 'price' ? price : format };
  });
  return kinds;
}

/** A tile for each figure of the latest reply. `result` only counts the rows. */
export function drawStatistics(table: Renderer, values: Record<string, any>): void {
  table.statistic_container ??= placeBar(table);
  const tiles = Object.keys(values).flatMap((key) => (key === 'result' ? [] : tile(table, key, values[key])));
  table.statistic_container.empty().append(tiles);
  fitSoon(table);
}

function placeBar({ args, container, ORM }: Renderer): JQuery {
  const bar = div('kesto-qable-statistics', '', { 'data-id': ORM || null });
  bar.toggleClass('with-filters', !!args.filters || isOn(args.dateFilter));
  const [filters] = container.siblings('.kesto-qable-filter-container');
  (filters ?? container[0]).before(bar[0]);
  return bar;
}

function tile(table: Renderer, key: string, value: unknown): JQuery {
  const picture = icon(`kesto-icon ${own(table.statistic_icons, key) || 'kesto-icon-ok'}`);
  const title = div('kesto-qable-statistics-label', own(table.statistics_labels, key));
  const figure = newElement('span', shown(own(table.statistic_colors, key)?.format, value));
  const style = 'width:auto;min-width:160px;margin:2px';
  return div('kesto-qable-count col-xs-none', [picture, div('', [title, figure])], { style });
}

/** A plug-in's format may give markup, and may fail. */
function shown(format: Kind['format'], value: unknown): Content {
  if (typeof format !== 'function') return escapeHtml(value ?? '');
  try {
    return format(value) as Content;
  } catch (error) {
    console.warn(error);
    return '';
  }
}
