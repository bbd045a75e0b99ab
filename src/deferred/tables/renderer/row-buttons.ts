import { getText } from '../../../library/core/get-text';
import { setOff } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isOn } from '../../../pure/flag';
import { keepPlace } from '../../ui/keep-place';
import { nameOfWhat } from '../../ui/name-of-what';
import type { RowButton, RowId } from '../definition';
import type { Renderer } from '.';
import type { DrawnRow } from './rows';

/** Draws the buttons of a row anew: their conditions may have changed. One that fails costs only itself. */
export function drawRowButtons(table: Renderer, id: RowId): void {
  const row = table.drawn.get(id);
  if (!row) return;
  const cell = $(row.element).children('.kesto-qable-buttons');
  const goOn = keepPlace(cell);
  cell.empty();
  for (const button of Object.values(table.buttons || {}))
    vrel.try(() => {
      if (button.type === 'title') cell.append(heading(button));
      else if (isOffered(button, row)) cell.append(rowButton(table, button, row));
    }, console.error);
  goOn();
}

/** Where the platform tells no roles, nothing is held back. */
export function lacksRole(roles: string[] | undefined): boolean {
  const held: string[] | undefined = globalThis.$roles;
  return !!roles && !!held && !['administrator'].concat(roles).some((role) => held.includes(role));
}

const heading = (button: RowButton): JQuery =>
  div('kesto-qable-buttons-title', `${icon(icons.arrowright)} ${getText(button.label)}`);

function isOffered({ condition }: RowButton, { id, values }: DrawnRow): boolean {
  return !condition || ![false, 0, '0', ''].includes(condition(id, values) as string);
}

function rowButton(table: Renderer, button: RowButton, { id, element, values }: DrawnRow): JQuery {
  const isNice = isOn(button.niceButton);
  const text = getText(button.label, true);
  const content = button.icon ? [icon(button.icon), text].filter(Boolean).join(isNice ? ' ' : '<br>') : text;
  const redraw = (other?: unknown): void => drawRowButtons(table, (other as RowId) || id);
  const made: JQuery = btn(`${button.class || ''} button-small`, content, (event) =>
    button.click?.(id, $(element), made, redraw, values, event),
  );

  if (button.id) made.attr('data-id', button.id);
  if (lacksRole(button.roles)) setOff(made, true);
  if (isNice) made.addClass('niceButton quicksand text-left fw-600').css('width', '100%');
  if (button.style) made.attr('style', button.style);
  if (button.html) made.empty().append(button.html(id) as JQuery);
  if (button.css) made.attr('style', button.css);
  if (isOn(button.width_auto)) made.css('width', 'auto');
  if (button.width) made.css('width', button.width);
  if (button.height) made.css('height', button.height);
  nameOfWhat(made[0], firstWords(element), made.text().trim() || made.find('[alt]').attr('alt'));
  return made;
}

/** What tells most of a row comes first: plug-ins have types of their own, and some columns have none. */
const TELLING = ['[data-type="text"]', ':not([data-type="id"], [data-type^="date"])', ''];

function firstWords(row: HTMLElement): string {
  for (const kind of TELLING) {
    const value = row.querySelector(`[data-key]${kind}:not(:empty)`);
    if (value) return value.textContent?.trim() ?? '';
  }
  return '';
}
