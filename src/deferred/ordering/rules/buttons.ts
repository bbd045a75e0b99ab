import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { icons } from '../../../library/ui/icons/icons';
import { guarded } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import type { OrderRule } from '../../../types/registries';
import { squareTile } from '../../ui/tiles/square';
import type { OpenRule } from './choice';

/** The tile of a rule, in the business's own words and picture where it has some. */
export function ruleButton({ name, rule, numbers }: OpenRule, onPress: (numbers: Id[]) => void): JQuery {
  const setting = (part: string): string => {
    const value = (global_settings as Record<string, any>)[`rules_${name}_${part}`];
    return value === '[]' ? '' : getText(value);
  };
  const title = setting('title') || getText(rule.title, true);
  const visual = setting('icon') ? img(setting('icon')) : getText(rule.icon, true);
  // The rule's `modify` may have changed the numbers.
  const press = (): void => onPress(JSON.parse(button.attr('data-rule-numbers') ?? '[]'));
  const button = squareTile({
    title,
    visual,
    columns: 12,
    height: 'auto',
    onClick: press,
    icon_left: true,
    click_on_container: true,
    text: setting('text') || getText(rule.text, true),
    button: label('continue'),
    button_class: rule.btnClass || '',
  });
  button.attr({ 'data-rule': name, 'data-rule-numbers': JSON.stringify(numbers) }).data('title', title);
  guarded(() => rule.modify && rule.modify(button));
  return button;
}

/** A rule that is passed. A press takes it back. */
export function passedLine(rule: OrderRule, isByItself: boolean, onPress: () => void): JQuery {
  const line = div('kesto-rules-passed', [
    newElement('span', icon('ion-checkmark'), 'kesto-rules-tick'),
    newElement('strong', getText(rule.title, true)),
    !isByItself && icon('fa fa-undo', { role: 'img', 'aria-label': label('undo') }),
  ]);
  return asButton(line.attr('data-on-load-passed', isByItself ? 1 : null)).on('click', onPress);
}

export function wideButton(title: string, onPress: () => void): JQuery {
  return btn('kesto-btn-fat kesto-btn-100 button-green m-top-40', `${title} ${icon(icons.next)}`, onPress);
}
