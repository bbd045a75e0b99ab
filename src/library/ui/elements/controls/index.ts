import { checkbox } from './checkbox';
import { checklist } from './checklist';
import { input } from './input';
import { location } from './location';
import { numberKeyboard } from './number-keyboard';
import { search } from './search';
import { select } from './select';
import { textarea } from './textarea';

/** What people write into or choose from. */
export const controls = { checkbox, checklist, input, location, numberKeyboard, search, select, textarea };
