import { checkbox } from './checkbox';
import { input } from './input';
import { textarea } from './textarea';

/** What people write into or choose from. */
export const controls = { checkbox, input, textarea };
