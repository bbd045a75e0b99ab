import { asButton } from '../../../library/ui/elements/as-button';
import { progressMarkup } from '../../../library/ui/elements/display/progress';
import { type Content, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';

interface Entry {
  title?: Content;
  amount?: Content;
  price?: number | string;
}

interface ProgressBoxOptions {
  /** `rgba(...)` colours the tile; `rgb(...)` its words, and the tile lightly. */
  color?: string | Unset;
  icon?: string | Unset;
  title?: Content;
  entries?: Entry[] | Record<string, Entry> | Unset;
  content?: Content;
  expandable?: boolean;
  left_align?: boolean;
  no_prices?: boolean;
  with_progress?: boolean;
  progress?: number;
  progress_colors_reverted?: boolean;
  /** In twelfths; 4 on medium screens and 3 on wide ones. */
  size?: number;
  no_padding?: boolean;
}

/** A tile of figures: amounts and prices below a title, and how far they are. */
export function progressBox(options: ProgressBoxOptions): JQuery {
  const { size } = options;
  const color = options.color || '';
  const entries = eachListed(options.entries, 'a tile of figures', (entry) => entryRow(entry, options));
  const tile = div('kesto-progress-box', [
    div('col-md-2 col-xs-12 kesto-progress-box-icon', icon(options.icon || '')),
    div('col-md-10 col-xs-12', [div('title', options.title), ...entries]),
    options.content,
  ]);
  paint(tile, color);
  if (isOn(options.with_progress)) {
    const [percent, reversedColours] = [options.progress ?? 0, options.progress_colors_reverted];
    const bar = progressMarkup({ percent, centred: true, thin: true, coloured: true, reversedColours });
    tile.append($(bar).addClass('kesto-block'));
  }
  if (isOn(options.expandable)) {
    asButton(tile).attr('aria-expanded', 'false');
    tile.on('click', () => tile.toggleClass('expanded').attr('aria-expanded', String(tile.hasClass('expanded'))));
  } else tile.addClass('expanded');
  const padding = isOn(options.no_padding) ? '' : 'p-10';
  return div(`col-md-${size || 4} col-lg-${size || 3} col-xs-12 ${padding}`, tile);
}

/** Title, amount and price share twelve columns; a title that stands alone takes them all. */
function entryRow({ title, amount, price }: Entry, { no_prices, left_align }: ProgressBoxOptions): JQuery {
  const noPrices = isOn(no_prices);
  const hasPrice = !noPrices && !Number.isNaN(Number.parseFloat(String(price)));
  const columns = !noPrices ? [3, 3, 6] : isUnset(amount) ? [12, 0, 0] : [6, 6, 0];
  const [titleWidth, amountWidth, priceWidth] = columns.map((n) => (n ? `col-md-${n} col-xs-${n}` : 'displayNone'));
  return div('kesto-progress-box-row', [
    div(`${titleWidth} fw-600`, title),
    div(`${amountWidth} ${isOn(left_align) ? '' : 'text-right'}`, amount),
    div(`${priceWidth} text-right`, hasPrice ? `${format.price(price)} ${kesto_get_currency()}` : ''),
  ]);
}

function paint(tile: JQuery, color: string): void {
  if (color.includes('rgba')) tile.css('background', color);
  else if (color.includes('rgb('))
    tile.css({ color, background: color.replace('rgb(', 'rgba(').replace(')', ',0.1)') });
  else if (color) tile.css('color', color); // no ground, or its words would vanish in it
  if (color) tile.find('.kesto-progress-box-icon [class*=kesto-icon]').css('background-color', color);
}
