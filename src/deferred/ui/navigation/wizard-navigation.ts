import { asButton } from '../../../library/ui/elements/as-button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { sameId } from '../../../pure/same-id';

interface Step {
  icon: string;
  title: Content;
  click?: () => void;
  condition?: () => unknown;
}

/** Where one stands in a task of several steps. */
export function wizardNavigation(
  steps: Step[] | Record<string, Step>,
  activeKey?: string | number | null,
  isActive?: ((key: string) => unknown) | Unset,
  activeColour?: string | Unset,
  activeIconColour?: string | Unset,
  description?: Content,
  bottomMargin?: unknown,
): JQuery {
  const elements = eachListed(steps, 'the steps', (step, key) => {
    if (step.condition && step.condition() !== true) return undefined;
    const picture = div('icon', icon(step.icon));
    const element = div('kesto-ele-wizard-div', [picture, newElement('span', step.title)]);
    if (sameId(key, activeKey) || (isActive && isActive(key) === true)) {
      element.addClass('active').attr('aria-current', 'step');
      picture.css('background', activeColour || 'var(--color-active)');
      if (activeIconColour) picture.children().css('color', activeIconColour);
    }
    return step.click ? asButton(element.addClass('pointer')).on('click', () => step.click?.()) : element;
  });
  elements[elements.length - 1]?.addClass('no-line');
  return div(`kesto-block text-center m-top-20 ${isOn(bottomMargin) ? 'm-bottom-20' : ''}`, [
    ...elements,
    description && div('kesto-ele-wizard-main-desc', description),
  ]);
}
