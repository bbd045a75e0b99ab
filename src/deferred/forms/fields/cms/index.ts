import { btn } from '../../../../library/ui/elements/button';
import { badge } from '../../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { plainText } from '../../../../pure/plain-text';
import { openMenu, rightClick } from '../../../ui/context-menu';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { isKept } from '../../values';
import { chosenElsewhere } from '../admin-tools';

const BADGE = 'onHover fw-600 lato button-border p-10 m-5';

/** Articles or categories, chosen in the content browser. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const kind = option('dataType') || 'article';
  const canChoose = !!vrel.modules.cms?.action?.cmsBrowser;
  const wayIn = canChoose ? browseButton(browse) : chosenElsewhere();
  const field = div('vrel-form-badges', wayIn);

  function add(id: string, otherwise?: string): boolean {
    const words = wordsOf(kind, id) ?? otherwise;
    if (!words) return false;
    const shown = field.children('.badge');
    const limit = Number(option('selectable'));
    if (limit && shown.length >= limit) shown.first().remove();
    const face = [icon(`${icons.check} error-green`), newElement('span').text(words)];
    const mark = badge(BADGE, face, canChoose && offerRemoval, { 'data-value': id });
    wayIn.before(canChoose ? rightClick.bind(mark, offerRemoval) : mark);
    return true;
  }

  function browse(): void {
    const take = (_first: unknown, _second: unknown, id: string, taken?: () => void): void => {
      if (add(id)) form.helpers.changed(null);
      if (taken) taken();
    };
    const takers = kind === 'category' ? [undefined, take] : [take, undefined];
    vrel.modules.cms?.action?.cmsBrowser?.(...takers, () => {}, '', false, option('article_types'));
  }

  const stored = form.helpers.getVal();
  // The cache may lack some, and whoever adds another one must not lose them.
  for (const id of idsIn(stored)) add(id, isKept(form, stored) ? `#${id}` : undefined);
  return field;
}

export function collect(form: Form): string {
  const ids = Array.from(form.form_collect.current.find('[data-value]'), (mark) => mark.dataset.value);
  return [...new Set(ids)].join();
}

export const example = '501,502';

export const idsIn = (value: unknown): string[] => String(value ?? '').match(/[^,\s]+/g) ?? [];

export const browseButton = (browse: () => void): JQuery =>
  btn('button-tab button-bigger button-new-blue fright', [icon(globalThis.icon.search), label('browse')], browse);

function wordsOf(kind: string, id: string): string | undefined {
  const isCategory = kind === 'category';
  const row = kesto_get_localCache<string>(isCategory ? 'cats' : 'articles', id);
  if (!row || (kind === 'article_default' && row.type !== 'default')) return undefined;
  return `${isCategory ? ' ' : ''}#${id} | ${plainText(locale(isCategory ? row.name : row.article_name))}`;
}

function offerRemoval(event: JQuery.TriggeredEvent): void {
  const mark = $(event.currentTarget);
  const remove = btn('', [icon(`${icons.trash} error-red`), ` ${label('delete')}`], () => void mark.remove());
  openMenu(mark, [remove], event);
}
