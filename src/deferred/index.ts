import { datepicker } from './pickers/dates';
import * as tables from './texts/tables';
import { htmlGenerator } from './texts/translator';
import { rightClick } from './ui/context-menu';
import { fileUpload } from './ui/file-upload';
import { navigation } from './ui/navigation';
import { imgZoom } from './ui/picture';
import { popover } from './ui/popover';
import { print } from './ui/print';
import { sidebar } from './ui/sidebar';

/** What no first screen needs, by its page name. `library/deferred-members.ts` keeps the places. */
export const members = {
  'vrel.ele.containerWithNavigation': navigation.containerWithNavigation,
  'vrel.ele.fileUpload': fileUpload,
  'vrel.ele.menu': navigation.menu,
  'vrel.ele.nav': navigation.nav,
  'vrel.ele.toggleNav': navigation.toggleNav,
  'vrel.ele.wizardNavigation': navigation.wizardNavigation,
  'vrel.helpers.htmlGenerator': htmlGenerator,
  'vrel.modal.templates.imgZoom': imgZoom,
  'vrel.plugins.datepicker': datepicker,
  'vrel.plugins.popover': popover,
  'vrel.plugins.rightClick': rightClick,
  'vrel.plugins.tooltipster': popover,
  'vrel.print': print,
  'vrel.sidebar': sidebar,
  ...tables,
};
