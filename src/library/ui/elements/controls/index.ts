import { checkbox } from './checkbox';
import { input } from './input';
import { search } from './search';
import { textarea } from './textarea';

/** What people write into or choose from. */
export const controls = { checkbox, input, search, textarea };
