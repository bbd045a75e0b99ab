import { active } from '../../../../library/core/active';
import { badge } from '../../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isOn } from '../../../../pure/flag';
import { plainText } from '../../../../pure/plain-text';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { chosenElsewhere } from '../admin-tools';
import { browseButton, idsIn } from '../cms';

const START_PAGE = '0';
const BADGE = 'onHover fw-600 lato button-no-bg text-left light-shadow b-radius-5 m-5 w-100 p-10';

/** Categories, or the start page, chosen in the category browser. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const isMultiple = isOn(option('multiple'));
  const canChoose = !!vrel.cms?.categoryBrowser;
  const button = browseButton(browse).addClass('browse-btn');
  const field = div('vrel-form-badges vrel-form-categories', canChoose ? button : chosenElsewhere());
  let value = '';

  function show(ids: unknown): void {
    value = idsIn(ids).join();
    // The one badge leads to the browser, where nothing stands for a category that is gone. Of several, all have one.
    const shown = idsIn(ids).filter((id) => isMultiple || id === START_PAGE || findCategory(id));
    const badges = shown.map((id) => badgeOf(id, canChoose && (isMultiple ? remove : browse)));
    field.children('.badge').remove();
    field.prepend(badges);
    button.toggleClass('displayNone', !isMultiple && badges.length > 0);
  }

  function remove({ currentTarget }: JQuery.TriggeredEvent): void {
    $(currentTarget).remove();
    value = Array.from(field.children('.badge'), (mark) => mark.dataset.value).join();
  }

  function browse(): void {
    const chosen = (ids: string): void => {
      show(ids);
      form.helpers.changed(field);
    };
    vrel.cms?.categoryBrowser?.(value, active.offer, chosen, option('startpage'), '', false, false, isMultiple);
  }

  show(form.helpers.getVal());
  return field;
}

export { collect } from '../cms';

export const example = '51';

const findCategory = (id: string) => kesto_get_localCache('cats', id);

function badgeOf(id: string, onClick: Parameters<typeof badge>[2]): JQuery {
  const isStart = id === START_PAGE;
  const row = !isStart && findCategory(id);
  const name = newElement('span').text(isStart ? label('startPage') : row ? plainText(locale(row.name)) : '');
  const words = div('', [name, newElement('small').text(isStart ? '' : `ID: ${id}`)]);
  return badge(BADGE, [icon(`${icons.check} error-blue`), words], onClick, { 'data-value': id });
}
