import type { members } from '../deferred';
import { lazyMember } from '../pure/lazy-member';
import { deferredScripts } from './core/deferred-scripts';

/** The type check sees to it that these are the names of `src/deferred/index.ts`, and all of them. */
const NAMES: Record<keyof typeof members, true> = {
  'vrel.api.google.translate': true,
  'vrel.app.backend_user_types.auth.getToken': true,
  'vrel.app.backend_user_types.auth.tokenSuccess': true,
  'vrel.app.modals.loginDialog': true,
  'vrel.basket.display': true,
  'vrel.basket.order': true,
  'vrel.custom_modules': true,
  'vrel.ele.containerWithNavigation': true,
  'vrel.ele.fileUpload': true,
  'vrel.ele.menu': true,
  'vrel.ele.nav': true,
  'vrel.ele.toggleNav': true,
  'vrel.ele.wizardNavigation': true,
  'vrel.firebase.helpers.getFileInformation': true,
  'vrel.form': true,
  'vrel.helpers.htmlGenerator': true,
  'vrel.modal.templates.criticalDelete': true,
  'vrel.modal.templates.imgZoom': true,
  'vrel.platforms.station.example_data.create': true,
  'vrel.platforms.station.example_data.save': true,
  'vrel.platforms.station.forms.settings': true,
  'vrel.platforms.station.helpers': true,
  'vrel.platforms.station.init': true,
  'vrel.platforms.station.modules.all': true,
  'vrel.platforms.station.modules.dashboard': true,
  'vrel.platforms.station.modules.settings': true,
  'vrel.platforms.station.modules.customize': true,
  'vrel.platforms.station.modules.contentPlayer': true,
  'vrel.platforms.station.settings': true,
  'vrel.play.basketItem': true,
  'vrel.play.methods.basketItems._all.getPricingOutput': true,
  'vrel.play.methods.basketItems._all.isSquare': true,
  'vrel.play.methods.basketItems.basketItems.basketBlur': true,
  'vrel.play.methods.basketItems.basketItems.basketKeyUp': true,
  'vrel.play.methods.basketItems.basketItems.click_basketMinus': true,
  'vrel.play.methods.basketItems.basketItems.click_basketPlus': true,
  'vrel.play.methods.basketItems.basketItems.click_basketRemove': true,
  'vrel.play.methods.basketItems.basketItems.getBasketComment': true,
  'vrel.play.methods.basketItems.basketItems.getTitle': true,
  'vrel.play.methods.basketItems.basketItems.isEditActive': true,
  'vrel.play.methods.basketItems.basketItems.newValue': true,
  'vrel.play.templates.basketItems._all.getPicture': true,
  'vrel.play.templates.basketItems._all.getPricing': true,
  'vrel.play.templates.basketItems._all.getTextContainer': true,
  'vrel.play.templates.basketItems.basketItems': true,
  'vrel.plugins.datepicker': true,
  'vrel.plugins.onesignal': true,
  'vrel.plugins.popover': true,
  'vrel.plugins.richText': true,
  'vrel.plugins.rightClick': true,
  'vrel.plugins.tooltipster': true,
  'vrel.popup.please_socialize': true,
  'vrel.print': true,
  'vrel.rules.check': true,
  'vrel.sidebar': true,
  'vrel.station': true,
  'vrel.tokenizer.request': true,
  getContinent: true,
  getContinentCustom: true,
  getContinents: true,
  getCountryName: true,
  getCurrency: true,
  getCurrencyName: true,
  getPhoneCodes: true,
  isoLangs: true,
  kesto_engine_foreach_expression: true,
  kesto_engine_get_expression: true,
};

/** Plug-ins may call anything at any moment: each deferred member is in its place, and its first use brings the script. */
export function addDeferredMembers(): void {
  for (const name of Object.keys(NAMES) as (keyof typeof members)[]) {
    const path = name.split('.');
    const last = path.pop() as string;
    const owner = path.reduce((object: any, key) => (object[key] ??= {}), window);
    lazyMember(owner, last, () => deferredScripts.now('deferred').members[name]);
  }
}
