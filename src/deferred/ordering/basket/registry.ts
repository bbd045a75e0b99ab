import { methods } from '../../../library/content/every-element/methods';
import { nestable } from '../../../library/content/renderer/state';
import { entryOf } from '../../../library/content/renderer/template';
import { counter } from './counter';
import { drawBasketLine } from './line';
import { lineMethods } from './line-methods';
import { blocks, fillLine } from './line-template';

/** What draws a line, by its page names. Each is a member of its own: plug-ins replace or add one while they load. */
export const basketLine = {
  'vrel.play.basketItem': nestable(drawBasketLine),
  'vrel.play.templates.basketItems.basketItems': entryOf(fillLine),
  'vrel.play.templates.basketItems._all.getPicture': entryOf(blocks.getPicture),
  'vrel.play.templates.basketItems._all.getPricing': entryOf(blocks.getPricing),
  'vrel.play.templates.basketItems._all.getTextContainer': entryOf(blocks.getTextContainer),
  'vrel.play.methods.basketItems._all.getPricingOutput': lineMethods.getPricingOutput,
  'vrel.play.methods.basketItems._all.isSquare': methods.isSquare,
  'vrel.play.methods.basketItems.basketItems.basketBlur': counter.basketBlur,
  'vrel.play.methods.basketItems.basketItems.basketKeyUp': counter.basketKeyUp,
  'vrel.play.methods.basketItems.basketItems.click_basketMinus': counter.click_basketMinus,
  'vrel.play.methods.basketItems.basketItems.click_basketPlus': counter.click_basketPlus,
  'vrel.play.methods.basketItems.basketItems.click_basketRemove': counter.click_basketRemove,
  'vrel.play.methods.basketItems.basketItems.getBasketComment': lineMethods.getBasketComment,
  'vrel.play.methods.basketItems.basketItems.getTitle': lineMethods.getTitle,
  'vrel.play.methods.basketItems.basketItems.isEditActive': lineMethods.isEditActive,
  'vrel.play.methods.basketItems.basketItems.newValue': counter.newValue,
};
