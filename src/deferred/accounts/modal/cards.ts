import { getText } from '../../../library/core/get-text';
import { part } from '../../../library/ui/elements/part';
import { askFirst } from '../../../library/ui/modal/templates/messages';
import { dropSecondPress } from '../../../library/ui/second-tap';
import { eachRegistered, registered } from '../../../pure/registry';
import type { Id } from '../../../types/content';
import type { Registries } from '../../../types/registries';
import { squareTile } from '../../ui/tiles/square';
import { getCreditCards } from '../saved-cards';
import { askWithLoader } from './ask-with-loader';
import { accountDialog } from './parts';

type Method = Registries['$KESTO_REGISTER_CREDIT_CARD_METHOD'][string];

/** The cards that the customer has saved. Plug-ins bring the ways to add one. */
export function cardsPage(): void {
  const container = newContainer();
  accountDialog(label('account_manage_cards'), container, { fullscreen_desktop: true });
  load(container);
}

const newContainer = (): JQuery => part('div', 'login_container', { class: 'kesto-account' });

function load(container: JQuery): void {
  const show = (cards: any[] = []): void => {
    const remove = (id: Id): void => askToRemove(container, id);
    const add = vrel.payment.helpers.isAddingCreditCardAllowed() && (() => chooseMethod(container));
    const look = { button_title: label('delete'), button_class: 'button-red' };
    vrel.payment.displayCreditCards(cards, container.empty().removeClass('kesto-is-loading'), remove, add, look);
  };
  container.empty().addClass('kesto-is-loading');
  getCreditCards('', show, show);
}

function askToRemove(container: JQuery, id: Id): void {
  const remove = (): void => askWithLoader('payments/AppUser/RemoveCreditCard', { id }, () => load(container));
  askFirst(remove, { title: label('delete'), text: label('are_you_sure'), yes: label('delete') });
}

function chooseMethod(list: JQuery): void {
  // In a container of its own: a removal that ends only now draws the list anew, and would wipe what is typed here.
  const container = newContainer().append(part('div', 'login_custom_text', {}, label('credit_card_add_info')));
  list.replaceWith(container);
  const methods = eachRegistered('$KESTO_REGISTER_CREDIT_CARD_METHOD', (method, name) => {
    const rule = registered('$KESTO_REGISTER_ORDER_RULE', name) ?? {};
    const tile = squareTile({
      title: getText(method.provider),
      visual: rule.icon ?? '',
      columns: 12,
      height: 'auto',
      onClick: () => addCard(container, method),
      text: getText(rule.text, true),
      button: label('continue'),
      button_class: rule.btnClass,
    });
    container.append(tile);
    return method;
  });
  if (methods.length === 1) addCard(container, methods[0]);
}

function addCard(container: JQuery, { creditCardForm, fn }: Method): void {
  const done = (): void => load(container);
  dropSecondPress();
  if (creditCardForm === true) vrel.payment.creditCardForm(container.empty(), (card) => fn(card, done));
  else fn('', done);
}
