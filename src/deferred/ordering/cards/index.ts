import { getCreditCardType } from './brand';
import { creditCardForm, cvvForm } from './card-form';
import { displayCreditCards } from './card-list';
import { getOpenCredit } from './credit';

/** The screens around cards and credit. None of them stores or sends a card: that is up to the payment plug-in. */
export const payment = {
  getCreditCardType,
  displayCreditCards,
  creditCardForm,
  cvvForm,
  credit: { getOpenCredit },
  helpers: { isAddingCreditCardAllowed: (): boolean => true },
};
