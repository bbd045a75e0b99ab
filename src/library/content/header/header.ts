import type { Unset } from '../../../pure/nothing';
import { active } from '../../core/active';
import { attr } from '../../ui/elements/element';
import { placeEntries } from '../bars/place-entries';
import { showBar } from '../bars/show-bar';
import { blockHeader } from '../block-header';
import { begin, type PlayArgs } from '../renderer/args';
import { newDrawing } from '../renderer/drawing';
import { answerTaps, root } from '../renderer/root';
import { temp } from '../renderer/state';
import { steps } from '../renderer/steps';
import { fill } from '../renderer/template';
import { announceSides } from './announce-sides';
import { keepPageBelow } from './fit-page';

const NO_BAR = 'Number(global_settings.disable_bottom_bar) === 1';

/** Draws the app's top header, once for each container. */
export function drawHeader(target?: JQuery | Element | Unset, given?: PlayArgs | null): JQuery | undefined {
  const container = $((target || document.body) as HTMLElement);
  if (container.children('div.kesto-element-headers').length) return undefined;
  const args = begin(given, vrel.play.bindings.headers.headers.MOBILE);
  const page = [active.offer_parent, args.id ?? active.offer, active.category].join('-');
  $('.menu-trigger').addClass('hidden');

  const header = attr(answerTaps(root('headers', page, args), args), {
    'v-bind:class': `[getHeaderStyle(), { 'with-back': isBackRequired(), 'without-bar': ${NO_BAR} }]`,
    ':style': "{ background: getColor('mobile_color') }",
    'v-bind:data-id': 'getId(mySwiper, active, id)',
    'v-bind:data-designer-state': 'getState()',
  });
  blockHeader.active_header = header;
  const drawn = fill(vrel.play.templates.headers.headers, steps.apply_args(header, args), newDrawing(page, {}, args));
  attr(drawn, { 'designer-group': 'headers' });
  const element = placeEntries('headers', drawn, args, global_settings.top_bar_sort, ['orders', 'profile']);

  const state = document.documentElement.classList.contains('IOS-IPHONE-X') ? 'default iphonex' : 'default';
  return showBar('headers', element, container, args, {
    page,
    state,
    data: { admin_login_active: false, id: args.id ?? '' },
    mounted(instance) {
      temp.header_instance = instance;
      keepPageBelow();
      announceSides(element);
    },
  });
}
