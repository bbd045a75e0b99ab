import { alert } from './alert';
import { animatedCircle } from './animated-circle';
import { badge } from './badge';
import { collapsible } from './collapsible';
import { progressBarAuto } from './progress';
import { row } from './row';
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
  progressBarAuto,
  row,
};
