import { carousel } from './carousel';
import { rightClick } from './context-menu';
import { copyBtnWithText } from './copy';
import { elements } from './elements';
import { swipe } from './gestures';
import { pullToRefresh } from './gestures/pull-to-refresh';
import { header } from './header';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { modal } from './modal';
import { swiper } from './pages';
import { contentLoader } from './placeholder';
import { popover } from './popover';
import { popup } from './popup';
import { customScrollbar } from './scrolling/custom-scrollbar';
import { scrollButtons } from './scrolling/scroll-buttons';
import { scrollbar } from './scrolling/scrollbar';
import { toast } from './toast';

export const modules = { ele: elements, header, icons, keyCode, modal, popup, toast };

export const plugins = {
  swiper,
  swipe,
  pullToRefresh,
  popover,
  tooltipster: popover,
  rightClick,
  contentLoader,
  copyBtnWithText,
  carousel,
  customScrollbar,
  scrollButtons,
  scrollbar,
};
