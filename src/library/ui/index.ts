import { elements } from './elements';
import { icons } from './icons/icons';
import { keyCode } from './key-code';

export const modules = { ele: elements, icons, keyCode };
