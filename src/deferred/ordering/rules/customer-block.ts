import { getText } from '../../../library/core/get-text';
import { safeMarkup } from '../../../library/core/safe-markup';
import { btn } from '../../../library/ui/elements/button';
import { iconText } from '../../../library/ui/elements/display/tiles';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { registered } from '../../../pure/registry';
import { userInfoOf } from '../../../pure/rows/order';
import { guarded } from '../../../pure/run-all';
import type { OrderRow } from '../../../types/orders';
import { copyText } from '../../ui/copy';
import { ruleOf } from './choice';
import { type CustomerRow, customerRows, customerText, deviceRows } from './customer-rows';

type Order = Partial<OrderRow>;
type Info = Record<string, any>;

/**
 * Who ordered, and what they passed of the order rules, as staff see it beside the order. With `onHelpClick` true the
 * help button opens the station's own dialog.
 */
export function customerBlock(order: Order, onHelpClick?: unknown, _withTitle?: unknown): JQuery {
  const info = userInfoOf(order);
  const block = div('kesto-rules-station');
  if (!isUnset(order.PLAYER_ID) && order.PLAYER_ID !== 'USER_PLAYER_ID')
    block.append(heading('Push-Notifications', 'Receives push-notifications'));
  if (!isUnset(order.seat)) {
    const seat = escapeHtml(order.seat);
    block.append(
      heading(label('checkedin'), `${label('insert_room')} ${seat}`, 'kesto-icon kesto-icon-room').addClass(
        'kesto-rules-place kesto-rules-room',
      ),
      row(label('name'), escapeHtml(order.USERNAME)),
      row(label('insert_room'), seat),
    );
  }
  block.append(heading(label('general'), label('general_informations'), 'kesto-icon kesto-icon-profile-50'));
  const ofDevice = $(deviceRows(info).flatMap((row) => customerRow(row).get())).prop('hidden', true);
  block.append(customerRows(info, order).map(customerRow), ofDevice, buttonLine(info, order, onHelpClick, ofDevice));

  addRuleLines(block, info, info, order);
  if (isRecord(info.RULEDATA)) addRuleLines(block, info.RULEDATA, info, order, 'kesto-rules-framed');
  // Place and warnings are also the first to be heard. A room stands above already, with its guest.
  return block.prepend(
    block.children('.kesto-rules-place:not(.kesto-rules-room)'),
    block.children('.kesto-rules-heed'),
  );
}

/** Where an order is brought to, as its rules tell the staff. */
export function placeOf(order: Order): string {
  const info = userInfoOf(order);
  const block = div();
  if (isRecord(info.RULEDATA)) addRuleLines(block, info.RULEDATA, info, order);
  return block.children('.kesto-rules-place').first().text().trim();
}

function heading(title: Content, text: Content, symbol?: string | Unset): JQuery {
  // As elements, or a text in braces would be taken for one in several languages.
  const words = (content: Content): Content => !isUnset(content) && newElement('span', content);
  return iconText(symbol || 'kesto-icon kesto-icon-ok', words(title), words(text));
}

function row(title: Content, value: Content, noCopy?: unknown): JQuery {
  const half = div('kesto-rules-value', value);
  if (!isOn(noCopy)) half.addClass('pointer').on('click', () => copyText(half.text()));
  return div('entry', [div('kesto-rules-label', title), half]);
}

const customerRow = ([title, value, noCopy]: CustomerRow): JQuery =>
  row(escapeHtml(title), typeof value === 'string' ? escapeHtml(value) : value, noCopy);

/** Few ask for the rows of the device, or for the whole record. */
function buttonLine(info: Info, order: Order, onHelpClick: unknown, ofDevice: JQuery): JQuery {
  const raw = [`${label('new_fb_uid')}: ${customerText(info.fb_uid)}`, JSON.stringify(info, null, 2)];
  const more = btn('button-small button-dark', `${label('more')} ${icon('ion-code')}`, () => {
    const wasShown = line.children('pre').remove().length > 0;
    if (!wasShown) line.append(raw.map((text) => newElement('pre').text(text)));
    ofDevice.prop('hidden', wasShown);
    more.attr('aria-expanded', String(!wasShown));
  }).attr('aria-expanded', 'false');
  const help = (): void => {
    if (typeof onHelpClick === 'function') onHelpClick();
    else vrel.station.actions.orderHelp(order as OrderRow);
  };
  // The guests of the house are known at the desk.
  const hasHelp = !!onHelpClick && isUnset(order.seat);
  const line = div('entry text-left', [
    more,
    hasHelp && btn('button-small button-new-blue', `${label('help')} ${icon('ion-help-circled')}`, help),
  ]);
  return line;
}

/** Each value is drawn by the plug-in that knows its key. A rule without one is only named. */
function addRuleLines(block: JQuery, values: Info, info: Info, order: Order, lineClass = ''): void {
  const newHeading = (title: unknown, text: unknown, symbol?: string | Unset): JQuery =>
    heading(ofPlugin(title), ofPlugin(text), symbol).appendTo(block);
  const newRow = (title: unknown, value: unknown, noCopy?: unknown): JQuery =>
    row(ofPlugin(title), ofPlugin(value), noCopy).appendTo(block);

  for (const [key, value] of Object.entries(values)) {
    const hook = registered('$KESTO_REGISTER_STATION_RULE_DISPLAY', key);
    const rule = ruleOf(key);
    if (hook) guarded(() => hook(value, info, order, block, newHeading, newRow));
    else if (rule) {
      const title = `${getText(rule.title, true)} ${icon('ion-checkmark color-green')}`;
      block.append(heading(title, '', rule.icon as string).addClass(lineClass));
    }
  }
}

/** Plug-ins hand on what guests wrote, and some format it. */
function ofPlugin(content: unknown): Content {
  if (content instanceof Element || content instanceof $) return content as Content;
  if (Array.isArray(content)) return content.map(ofPlugin);
  return safeMarkup(customerText(isRecord(content) ? getText(content) : content), 'words');
}
