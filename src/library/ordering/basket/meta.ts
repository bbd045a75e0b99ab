import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Basket } from '../../../types/orders';
import { active } from '../../core/active';

/** Values that plug-ins keep beside the entries of the open offer, such as a tip. */
export const meta = {
  set(key: string, value: unknown, customBasket?: Basket | Unset): void {
    const target = customBasket || basket;
    target[active.offer] ||= {};
    target[active.offer].meta = { ...target[active.offer].meta, [key]: value };
    vrel.basket.save();
  },

  get(key: string, customBasket?: Basket | Unset): any {
    return own(valuesIn(customBasket), key) ?? false;
  },

  remove(key: string, customBasket?: Basket | Unset): false | undefined {
    const values = valuesIn(customBasket);
    if (!values) return false;
    delete values[key];
    vrel.basket.save();
  },
};

const valuesIn = (customBasket?: Basket | Unset) => own(customBasket || basket, active.offer)?.meta;
