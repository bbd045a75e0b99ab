import { askToLogIn } from './accounts/ask-to-log-in';
import { criticalDelete } from './accounts/critical-delete';
import { dropData, getData, renewOrders } from './accounts/live-data';
import { click_profile } from './accounts/modal';
import { confirmEmail } from './accounts/modal/confirm-email';
import { resetPassword } from './accounts/modal/password';
import { appendProviders, mayOfferProviders, providers } from './accounts/modal/social';
import { getProfileForm } from './accounts/profile/columns';
import { editData, editPicture, whenProfileIsThere } from './accounts/profile/edit';
import { leaveProfile, onesignal } from './accounts/push';
import { getCreditCards } from './accounts/saved-cards';
import { authenticate, signIn } from './accounts/sign-in/authenticate';
import { followSignIns } from './accounts/sign-in/follow-sign-ins';
import { dropUnusedTask, migrate, prepareMigration } from './accounts/sign-in/migration';
import { updateProfile } from './accounts/update-profile';
import { verify, verifyPassword } from './accounts/verify';
import { followCode, getQrCode, qrCode, qrcode, readQrCode, scan } from './codes';
import { kesto_engine_foreach_expression, kesto_engine_get_expression } from './expressions/expression-text';
import { Form } from './forms/form';
import { basketLine } from './ordering/basket/registry';
import { display } from './ordering/basket/screen';
import { payment } from './ordering/cards';
import { check } from './ordering/rules';
import { customerBlock } from './ordering/rules/customer-block';
import { inWords } from './ordering/rules/customer-rows';
import { orderRoad } from './ordering/sending';
import { colorPicker } from './pickers/colour';
import { colmdresizer } from './pickers/column-width';
import { cropper, frameCropper } from './pickers/crop';
import { datepicker } from './pickers/dates';
import { draggable, radiusable, resizable, rotatable } from './pickers/design-handles';
import { sign } from './pickers/for-plugins';
import { imageEditor } from './pickers/picture-editor';
import { richText } from './pickers/rich-text';
import { address_lookup } from './services/places';
import { geocode, geolocation } from './services/position';
import { translate } from './services/translate';
import { htmlGenerator } from './services/translator';
import { youtube } from './services/video-lists';
import { custom_search } from './services/web-search';
import {
  getContinent,
  getContinentCustom,
  getContinents,
  getCountryName,
  getCurrency,
  getCurrencyName,
  getPhoneCodes,
  isoLangs,
} from './texts/tables';
import { checklist } from './ui/controls/checklist';
import { location } from './ui/controls/location';
import { numberKeyboard } from './ui/controls/number-keyboard';
import { copyBtn, copyBtnWithText, copySymbol, copyText } from './ui/copy';
import { boxes, buttons, threeButtons } from './ui/dialogs/choices';
import { link } from './ui/dialogs/link';
import { magic, with_icon } from './ui/dialogs/messages';
import { check_processes, multiple_processes, new_process } from './ui/dialogs/processes';
import { fileUpload } from './ui/file-upload';
import { getFileInformation } from './ui/files/chip';
import { fileOpener2 } from './ui/files/opener';
import { files, menu, popover, print, rightClick, select, square } from './ui/for-plugins';
import { keyCode } from './ui/key-code';
import { navigation } from './ui/navigation';
import { imgZoom } from './ui/picture';
import { animatedBorder, animatedBorderOnHover } from './ui/tiles/animated-border';
import { noResults } from './ui/tiles/no-results';
import { progressBox } from './ui/tiles/progress-box';
import { typewriter } from './ui/typewriter';

/** What no first screen needs, by its page name. The build reads these names (`build/members.js`). */
export const members = {
  'vrel.animate.text': typewriter,
  'vrel.api.google.address_lookup': address_lookup,
  'vrel.api.google.custom_search': custom_search,
  'vrel.api.google.geocode': geocode,
  'vrel.api.google.geolocation': geolocation,
  'vrel.api.google.translate': translate,
  'vrel.api.google.youtube': youtube,
  'vrel.app.followCode': followCode,
  'vrel.basket.display': display,
  'vrel.basket.order': orderRoad,
  'vrel.ele.checklist': checklist,
  'vrel.ele.containerWithNavigation': navigation.containerWithNavigation,
  'vrel.ele.fileUpload': fileUpload,
  'vrel.ele.location': location,
  'vrel.ele.menu': menu,
  'vrel.ele.nav': navigation.nav,
  'vrel.ele.noResults': noResults,
  'vrel.ele.numberKeyboard': numberKeyboard,
  'vrel.ele.progressBox': progressBox,
  'vrel.ele.select': select,
  'vrel.ele.square': square,
  'vrel.ele.toggleNav': navigation.toggleNav,
  'vrel.ele.wizardNavigation': navigation.wizardNavigation,
  'vrel.firebase.auth.authenticate': authenticate,
  'vrel.firebase.auth.dropData': dropData,
  'vrel.firebase.auth.renewOrders': renewOrders,
  'vrel.firebase.auth.dropUnusedTask': dropUnusedTask,
  'vrel.firebase.auth.followSignIns': followSignIns,
  'vrel.firebase.auth.getData': getData,
  'vrel.firebase.auth.leaveProfile': leaveProfile,
  'vrel.firebase.auth.migrate': migrate,
  'vrel.firebase.auth.prepareMigration': prepareMigration,
  'vrel.firebase.auth.signIn': signIn,
  'vrel.firebase.auth.verify': verify,
  'vrel.firebase.files': files,
  'vrel.firebase.helpers.getFileInformation': getFileInformation,
  'vrel.form': Form,
  'vrel.helpers.htmlGenerator': htmlGenerator,
  'vrel.keyCode': keyCode,
  'vrel.modal.templates.boxes': boxes,
  'vrel.modal.templates.buttons': buttons,
  'vrel.modal.templates.check_processes': check_processes,
  'vrel.modal.templates.criticalDelete': criticalDelete,
  'vrel.modal.templates.imgZoom': imgZoom,
  'vrel.modal.templates.link': link,
  'vrel.modal.templates.magic': magic,
  'vrel.modal.templates.multiple_processes': multiple_processes,
  'vrel.modal.templates.new_process': new_process,
  'vrel.modal.templates.threeButtons': threeButtons,
  'vrel.modal.templates.with_icon': with_icon,
  'vrel.payment.credit': payment.credit,
  'vrel.payment.creditCardForm': payment.creditCardForm,
  'vrel.payment.cvvForm': payment.cvvForm,
  'vrel.payment.displayCreditCards': payment.displayCreditCards,
  'vrel.payment.getCreditCards': getCreditCards,
  'vrel.payment.getCreditCardType': payment.getCreditCardType,
  'vrel.payment.helpers': payment.helpers,
  'vrel.play.methods.bars.profile.appendSocialNetworkProviders': appendProviders,
  'vrel.play.methods.bars.profile.areSocialNetworkProvidersWorking': mayOfferProviders,
  'vrel.play.methods.bars.profile.click_profile': click_profile,
  'vrel.play.methods.bars.profile.confirmEmail': confirmEmail,
  'vrel.play.methods.bars.profile.editData': editData,
  'vrel.play.methods.bars.profile.editPicture': editPicture,
  'vrel.play.methods.bars.profile.getProfileForm': getProfileForm,
  'vrel.play.methods.bars.profile.providers': providers,
  'vrel.play.methods.bars.profile.resetPassword': resetPassword,
  'vrel.play.methods.bars.profile.update': updateProfile,
  'vrel.play.methods.bars.profile.whenProfileIsThere': whenProfileIsThere,
  'vrel.plugins.animatedBorder': animatedBorder,
  'vrel.plugins.animatedBorderOnHover': animatedBorderOnHover,
  'vrel.plugins.colmdresizer': colmdresizer,
  'vrel.plugins.colorPicker': colorPicker,
  'vrel.plugins.connectToMobileAppWithQrCode.getQrCode': getQrCode,
  'vrel.plugins.connectToMobileAppWithQrCode.readQrCode': readQrCode,
  'vrel.plugins.copyBtn': copyBtn,
  'vrel.plugins.copyBtnWithText': copyBtnWithText,
  'vrel.plugins.copySymbol': copySymbol,
  'vrel.plugins.copyText': copyText,
  'vrel.plugins.cropper': cropper,
  'vrel.plugins.datepicker': datepicker,
  'vrel.plugins.draggable': draggable,
  'vrel.plugins.fileOpener2': fileOpener2,
  'vrel.plugins.frameCropper': frameCropper,
  'vrel.plugins.imageEditor': imageEditor,
  'vrel.plugins.onesignal': onesignal,
  'vrel.plugins.popover': popover,
  'vrel.plugins.qrcode': qrcode,
  'vrel.plugins.radiusable': radiusable,
  'vrel.plugins.resizable': resizable,
  'vrel.plugins.richText': richText,
  'vrel.plugins.rightClick': rightClick,
  'vrel.plugins.rotatable': rotatable,
  'vrel.plugins.scan': scan,
  'vrel.plugins.sign': sign,
  'vrel.plugins.tooltipster': popover,
  'vrel.popup.please_socialize': askToLogIn,
  'vrel.print': print,
  'vrel.rules.check': check,
  'vrel.rules.display': customerBlock,
  'vrel.rules.inWords': inWords,
  'vrel.user.verifyPassword': verifyPassword,
  kesto_engine_foreach_expression,
  kesto_engine_get_expression,
  ...basketLine,
  qrCode,
  getContinent,
  getContinentCustom,
  getContinents,
  getCountryName,
  getCurrency,
  getCurrencyName,
  getPhoneCodes,
  isoLangs,
};
