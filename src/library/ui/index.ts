import { elements } from './elements';
import { swipe } from './gestures';
import { pullToRefresh } from './gestures/pull-to-refresh';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { modal } from './modal';
import { swiper } from './pages';
import { popup } from './popup';
import { toast } from './toast';

export const modules = { ele: elements, icons, keyCode, modal, popup, toast };

export const plugins = { swiper, swipe, pullToRefresh };
