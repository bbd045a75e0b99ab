import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { dropSecondPress } from '../../../library/ui/second-tap';

/** For fields that show one view after the other in the same place. The focus goes along. */
export function showView(place: JQuery, ...parts: JQuery[]): void {
  const hadFocus = place[0].contains(document.activeElement);
  place.empty().append(parts);
  if (place[0].isConnected) dropSecondPress(); // else nobody has pressed anything yet
  if (hadFocus) place.find('[role="button"]')[0]?.focus({ preventScroll: true });
}

export const backButton = (goBack: () => void): JQuery =>
  btn('button-back button-white button-small', [icon(icons.back), label('back')], goBack);
