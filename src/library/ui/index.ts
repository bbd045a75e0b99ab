import { elements } from './elements';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { Lazy } from './lazy';
import { modal } from './modal';
import { popup } from './popup';
import { print } from './print';
import { sidebar } from './sidebar';
import { toast } from './toast';

export const modules = { ele: elements, icons, keyCode, lazy: Lazy, modal, popup, print, sidebar, toast };
