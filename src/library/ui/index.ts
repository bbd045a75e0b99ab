import { carousel } from './carousel';
import { didStopSameAction, doubleClick } from './click-timing';
import { rightClick } from './context-menu';
import { copyBtn, copyBtnWithText, copySymbol, copyText } from './copy';
import { elements } from './elements';
import { swipe } from './gestures';
import { pullToRefresh } from './gestures/pull-to-refresh';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { Lazy } from './lazy';
import { modal } from './modal';
import { swiper } from './pages';
import { contentLoader } from './placeholder';
import { popover } from './popover';
import { popup } from './popup';
import { print } from './print';
import { customScrollbar } from './scrolling/custom-scrollbar';
import { scrollButtons } from './scrolling/scroll-buttons';
import { scrollbar } from './scrolling/scrollbar';
import { sidebar } from './sidebar';
import { toast } from './toast';
import { animatedBorderOnHover } from './widgets/animated-border';
import { dateHolders } from './widgets/date-holders';
import { draggable } from './widgets/drag-handle';

export const modules = { ele: elements, icons, keyCode, lazy: Lazy, modal, popup, print, sidebar, toast };

export const plugins = {
  swiper,
  swipe,
  pullToRefresh,
  popover,
  tooltipster: popover,
  rightClick,
  contentLoader,
  copyText,
  copyBtn,
  copyBtnWithText,
  copySymbol,
  didStopSameAction,
  doubleClick,
  carousel,
  customScrollbar,
  scrollButtons,
  scrollbar,
  animatedBorderOnHover,
  datepicker: dateHolders,
  draggable,
};
