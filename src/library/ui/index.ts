import { carousel } from './carousel';
import { didStopSameAction, doubleClick } from './click-timing';
import { elements } from './elements';
import { progressBar, search } from './for-plugins';
import { swipe } from './gestures';
import { pullToRefresh } from './gestures/pull-to-refresh';
import { guardPresses } from './guard-presses';
import { icons } from './icons/icons';
import { Lazy } from './lazy';
import { modal } from './modal';
import { swiper } from './pages';
import { scale } from './pages/scale';
import { contentLoader } from './placeholder';
import { popup } from './popup';
import { say } from './say';
import { customScrollbar } from './scrolling/custom-scrollbar';
import { scrollButtons } from './scrolling/scroll-buttons';
import { scrollbar } from './scrolling/scrollbar';
import { toast } from './toast';

export const modules = { ele: { ...elements, progressBar, search }, icons, lazy: Lazy, modal, popup, say, toast };

export const helpers = { guardPresses, scale };

export const plugins = {
  swiper,
  swipe,
  pullToRefresh,
  contentLoader,
  didStopSameAction,
  doubleClick,
  carousel,
  customScrollbar,
  scrollButtons,
  scrollbar,
};
