import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import type { Id } from '../../types/content';
import { attr } from '../ui/elements/element';
import { begin, type PlayArgs } from './renderer/args';
import { comeAlive } from './renderer/come-alive';
import { announceDrawing } from './renderer/drawing';
import { answerTaps, root } from './renderer/root';
import { steps } from './renderer/steps';

/** Draws the button that leads on from an intro slide. The slide's offer says what it looks like. */
export function drawSplashButton(offerId: Id, container: JQuery | Element, given?: PlayArgs | null): JQuery {
  const args = begin(given);
  const { row, column } = announceDrawing('offers', offerId, args);
  const look = column('publicOpts');
  const button = answerTaps(root('splash-buttons', offerId, args), args, column('id_menu_cart'));
  attr(button, {
    ':html': `locale(${column('cart_desc')})`,
    'v-bind:class': `{ displayNone: isSplashButtonHidden(${look}) }`,
    ':style': `{
      '--on-go': getWords(${look}, '--on-go'), '--on-accent': getWords(${look}, '--on-accent'),
      backgroundColor: getStyle('btnColor', ${look}), color: getStyle('fontColor', ${look})
    }`,
  });
  const element = attr(steps.apply_args(button, args), { 'designer-group': 'splash_buttons' });
  args.data = { mySwiper: globalThis.mySwiper ?? null, ...args.data };
  const kind = { type: 'splash_buttons', key: 'splash_buttons', id: offerId, data: row };
  return comeAlive(element, container, args, kind);
}

export const splashButtonMethods = {
  getStyle: (name: string, look: unknown): string | undefined => parseJson(look)[name],
  isVisible: (): boolean => true,
  isSplashButtonHidden: (look: unknown): boolean => isOn(parseJson(look).disableButton),
};
