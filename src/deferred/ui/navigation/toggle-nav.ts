import { asButton } from '../../../library/ui/elements/as-button';
import { searchIn } from '../../../library/ui/elements/controls/search';
import { type Content, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';

/** A section that opens by its title and closes its neighbours. Sections with an id stay open when they are drawn again. */
export function toggleNav(
  iconOrImage: string | JQuery,
  title: Content,
  boxClasses?: string | Unset,
  classes?: string | Unset,
  alwaysOpen?: unknown,
  id?: string | number | Unset,
  withSearch?: unknown,
): JQuery {
  const head = div('title', [
    div('inline-block fleft text-center icon-container', symbol(iconOrImage)),
    div('inline-block fleft text fellipsis ', title),
  ]);
  if (boxClasses) head.append(div(`box ${boxClasses}`));
  const section = div(`kesto-toggle-nav ${classes || ''}`, head);
  const hasId = !isUnset(id);
  if (hasId) section.attr('data-id', id);

  if (isOn(alwaysOpen)) section.addClass('active');
  else {
    globalThis.$openedToggleNavs ??= {};
    asButton(head).on('click', ({ currentTarget }) => {
      // A navigation column shows a copy of the section.
      const shown = $(currentTarget).closest('.kesto-toggle-nav');
      const opens = !shown.hasClass('active');
      if (opens) shown.siblings('.kesto-toggle-nav.active').children('.title').trigger('click');
      if (hasId && opens) $openedToggleNavs[id] = true;
      else if (hasId) delete $openedToggleNavs[id];
      show($(currentTarget), opens);
    });
    show(head, hasId && $openedToggleNavs[id] === true);
  }
  const items = 'div:not(.title, .kesto-ele-search-container)';
  if (isOn(withSearch)) section.append(searchIn({ list: section, items }));
  return section;
}

function show(head: JQuery, isOpen: boolean): void {
  head.attr('aria-expanded', String(isOpen)).closest('.kesto-toggle-nav').toggleClass('active', isOpen);
}

function symbol(iconOrImage: string | JQuery): Content {
  if (typeof iconOrImage !== 'string') return iconOrImage;
  const look = iconOrImage.includes('kesto-icon') ? 'kesto-icon-big kesto-icon button-dark' : 'button-f-dark';
  return icon(`${iconOrImage} ${look}`, { style: 'font-size:22px' });
}
