import { alert } from './alert';
import { animatedCircle } from './animated-circle';
import { badge } from './badge';
import { collapsible } from './collapsible';
import { noResults } from './no-results';
import { progressBar, progressBarAuto } from './progress';
import { progressBox } from './progress-box';
import { row } from './row';
import { square } from './square';
import { box, boxElement, iconText, iconTitle } from './tiles';

/** What shows information, and offers one action at most. */
export const display = {
  alert,
  animatedCircle,
  badge,
  box,
  boxElement,
  collapsible,
  iconText,
  iconTitle,
  noResults,
  progressBar,
  progressBarAuto,
  progressBox,
  row,
  square,
};
