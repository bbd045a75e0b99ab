import { elements } from './elements';
import { header } from './header';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { modal } from './modal';
import { popup } from './popup';
import { toast } from './toast';

export const modules = { ele: elements, header, icons, keyCode, modal, popup, toast };
