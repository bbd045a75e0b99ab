import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { guarded } from '../../../pure/run-all';
import type { StationWorkflow } from './definition';

/** What staff choose a workflow by: a tile, or a row with a second line. */
export function squared_button(workflow: StationWorkflow, onClick: () => void): JQuery {
  const { button_label, button_text, button_subtext, button_icon, button_bg_color } = workflow;
  const [title, large, subtext] = [button_label, button_text, button_subtext].map(caption);
  const isRow = workflow.button_type === 'list';
  const sign = large
    ? newElement('strong', large, 'block w-100 f-50')
    : !!button_icon && icon(`${button_icon} ${isRow ? 'f-30' : 'block w-100 f-50'}`);
  const content = isRow
    ? [div('', sign), div('', [newElement('strong', title), '<br>', subtext])]
    : [sign, div('block w-100 f-18 p-5', title)];

  const box = div(`block w-100 b-radius-5 ${workflow.button_class || ''}`, content);
  if (button_bg_color) box[0].style.setProperty('background', button_bg_color, 'important');
  const look = isRow ? 'onHover text-left fleft' : 'text-center';
  const button = div(`col-md-${workflow.button_size || 3} ${look} pointer workflow-action`, box);
  return asButton(button).on('click', () => onClick());
}

function caption(given: StationWorkflow['button_label']): string {
  const text = String(getText(typeof given === 'function' ? guarded(() => given()) : given));
  return text.includes('label:') ? label(text.replace('label:', '')) : text;
}
