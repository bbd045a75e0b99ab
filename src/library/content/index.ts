import { vue } from './view/vue';

export const modules = { vue };
