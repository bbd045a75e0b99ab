import type { Unset } from '../../../pure/nothing';
import { active } from '../../core/active';
import { attr } from '../../ui/elements/element';
import { placeEntries } from '../bars/place-entries';
import { showBar } from '../bars/show-bar';
import { begin, type PlayArgs } from '../renderer/args';
import { answerTaps, root } from '../renderer/root';
import { temp } from '../renderer/state';
import { steps } from '../renderer/steps';
import { announceHeight } from './announce-height';
import { fitWords } from './fit-words';

/** These methods are called by others, not by the bar. */
const APART = ['profile', 'orders'];

/** Draws the app's bottom bar, once for each container. */
export function drawBar(target?: JQuery | Element | Unset, given?: PlayArgs | null): JQuery | undefined {
  const container = $((target || document.body) as HTMLElement);
  if (container.children('div.kesto-element-bars').length) return undefined;
  const args = begin(given);
  const page = [active.offer_parent, active.offer, active.category].join('-');

  const bar = attr(answerTaps(root('bars', page, args), args).addClass('swiper-no-swiping'), {
    role: 'navigation',
    'v-bind:class': '{ displayNone: isHidden(app), textVisible: isTextVisible() }',
    ':style': "{ background: getColor('social-head') }",
    'v-bind:data-id': 'getId(mySwiper, active)',
    'v-bind:data-designer-state': 'getState()',
  });
  const sort = global_settings.bottom_bar_sort;
  const withEntries = placeEntries('bars', bar, args, sort, ['bottom_bar_orders', 'bottom_bar_profile']);
  const element = attr(steps.apply_args(withEntries, args), { 'designer-group': 'bars' });

  return showBar('bars', element, container, args, {
    page,
    state: 'default',
    data: { app, orders: globalThis.orders ?? null },
    apart: APART,
    mounted(instance) {
      temp.bar_instance = instance;
      announceHeight(element[0]);
      fitWords(element[0]);
    },
  });
}
