import { ask } from '../../../../library/server/ask';
import { btn } from '../../../../library/ui/elements/button';
import { closeIcon } from '../../../../library/ui/elements/close-icon';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { keepOffButtons } from '../../../../library/ui/toast/keep-off-buttons';
import { deepMerge } from '../../../../pure/deep-merge';
import { escapeHtml } from '../../../../pure/escape-html';
import { reasonOf } from '../../../../pure/failed-request';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { guarded } from '../../../../pure/run-all';
import { isStationPage } from '../../../../pure/station-page';
import type { FailedRequest } from '../../../../types/request';
import { keepPlace } from '../../../ui/keep-place';
import { assignment } from '../assignment';
import { isEmbedded } from '../embedded';
import { addButtons, addEndLines, runOnLoadHooks } from './additions';
import type { Drawing, LineButton, Rows, ViewOptions } from './drawing';
import { addLines, headingRow } from './lines';
import { addTotals } from './totals';

export interface OrderView extends ViewOptions {
  withClickableStatuses?: unknown;
  onHelpClick?: true | (() => void) | Unset;
  onClose?: (() => void) | Unset;
  lineButtons?: LineButton[] | Unset;
}

/**
 * One order for the staff: who sent it, its lines, and the buttons of plug-ins. The rows are fetched anew, so one of
 * them is enough to name the order.
 */
export function showOrder(orders: Rows, main: JQuery, options: OrderView): void {
  const { onHelpClick, onClose } = options;
  const drawing: Drawing = {
    orders,
    firstOrder: Object.values(orders)[0],
    options,
    hasPrices: !isOn(options.no_prices),
    hasStatusControls: isOn(options.withClickableStatuses),
    lineButtons: options.lineButtons,
    isStation: isStationPage(),
    assigned: Object.fromEntries(Object.entries(orders).filter(([, order]) => assignment.isOrderAssignedToMe(order))),
    cancelSteps: [],
    rerender() {
      const goOn = keepPlace(main);
      // Until the lines are back the view keeps its height, or a long order would jump to its top after each answer.
      const height = main.children('.kesto-station-order').height() ?? 0;
      showOrder(orders, main.empty(), options);
      main.children('.kesto-station-order').css('min-height', height);
      main.one('drawn', goOn);
    },
  };

  const articles = div('kesto-station-order-article-container', [heading(drawing), headingRow(drawing)]);
  const buttons = !isOn(options.no_buttons) && div('kesto-station-order-btn-container in-reach');
  const customer = !isOn(options.no_rules) && guarded(() => vrel.rules.display(drawing.firstOrder, onHelpClick, true));
  if (customer) customer.append(moreOfCustomer(main));
  const view = div('kesto-station-order', [
    onClose && !isEmbedded() && wayBack(onClose),
    customer && column('customer', options.ruleSize || 4, customer),
    column('articles', options.articleSize || 6, articles),
    buttons && column('buttons', 2, buttons),
  ]).appendTo(main);

  fetchRows(drawing, articles, (rows) => {
    // As staff see them: plug-ins may change a row before they ask for its status.
    view.data('rows', deepMerge({}, rows));
    addLines(drawing, articles, rows);
    const extended = addEndLines(drawing, articles, rows);
    if (drawing.hasPrices) addTotals(extended);
    if (buttons) addButtons(drawing, buttons);
    runOnLoadHooks(drawing, extended);
    view.css('min-height', '');
    main.triggerHandler('drawn');
    keepOffButtons();
  });
}

function heading({ options, firstOrder }: Drawing): JQuery {
  const title = `${label(options.title || 'order', null, true)} ${escapeHtml(firstOrder.order_number)}`;
  return div('kesto-block kesto-station-order-title', [icon(icons.receipt), ' ', newElement('h2', title)]);
}

function wayBack(onClose: () => void): JQuery {
  const back = btn('back-button', `${icon(icons.back)} ${label('back', null, true)}`, () => onClose());
  return div('kesto-block kesto-station-order-back', [back, closeIcon(onClose)]);
}

/** Where the dishes stand below the customer's data, most of it waits behind this. An answer leaves it as it was. */
function moreOfCustomer(main: JQuery): JQuery {
  const isOpen = (): string => String(main.hasClass('shows-customer'));
  const more = btn('kesto-station-order-more', `${label('more', null, true)} ${icon('ion-chevron-down')}`, () => {
    main.toggleClass('shows-customer');
    more.attr('aria-expanded', isOpen());
  });
  return more.attr('aria-expanded', isOpen());
}

const column = (name: string, size: number | string, content: JQuery): JQuery =>
  div(`col-md-${size} col-lg-${size} col-xs-12 p-10 kesto-station-order-${name}`, content);

/** An order whose rows haven't come must not pass for an empty one. */
function fetchRows({ options, firstOrder, rerender }: Drawing, articles: JQuery, draw: (rows: Rows) => void): void {
  const waiting = div('kesto-block kesto-is-loading').appendTo(articles);
  const failed = (failure?: FailedRequest): void => {
    const words = [div('fw-600', label('station_order_not_loaded')), div('', reasonOf(failure))];
    const retry = btn('button-blue', label('retry'), rerender);
    waiting.replaceWith(div('kesto-station-order-failure', [words, retry], { role: 'alert' }));
  };
  ask({
    target: options.endpoint || 'Station/Orders/Get',
    fields: { stornos: 1, sales_id: firstOrder.id_order_group, ...options.endpointData },
    timeout: true,
    failed,
    answered(reply) {
      if (!reply?.result?.orders) return failed();
      waiting.remove();
      draw(reply.result.orders);
    },
  });
}
