import { elements } from './elements';
import { icons } from './icons/icons';
import { keyCode } from './key-code';
import { modal } from './modal';

export const modules = { ele: elements, icons, keyCode, modal };
