import { play } from './play';
import { vue } from './view/vue';

export const modules = { play, vue };
