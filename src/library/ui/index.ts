import { elements } from './elements';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { modal } from './modal';
import { popup } from './popup';
import { sidebar } from './sidebar';
import { toast } from './toast';

export const modules = { ele: elements, icons, keyCode, modal, popup, sidebar, toast };
