import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { replaceInFocus } from '../../../library/ui/focus';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { unknown_error } from '../../../library/ui/modal/templates/errors';
import { containerWithNavigation } from '../../ui/navigation/container-with-navigation';
import type { Structure } from '../definition';
import type { Renderer } from '../renderer';
import { type Editing, PAGES } from './pages';
import { layoutOf, refreshOtherLayouts, saveLayout, withLayouts } from './stored';

/** Lets the user shape a table. Every change is saved at once, and shows behind the dialog. */
export function customizeTable(table: Renderer, structure: Structure): void {
  if (globalThis.$usermeta) refreshOtherLayouts(table.args);
  // The table may have been drawn without them, after a failure.
  withLayouts(table.args, () => (globalThis.$usermeta ? openDialog(table, structure) : unknown_error()));
}

function openDialog(table: Renderer, structure: Structure): void {
  const pages = Object.values(PAGES);
  let [page] = pages;
  const editing: Editing = { table, structure, layout: layoutOf(table.args), save };

  const entries = Object.entries(PAGES).map(([id, entry]) => ({
    type: 'entry' as const,
    id,
    icon: entry.icon,
    title: entry.words.map((key) => label(key)).join(' / '),
    active: entry === page,
    click(): void {
      page = entry;
      draw();
    },
  }));
  const screen = containerWithNavigation([{ type: 'title', title: 'actions' }, ...entries], '', 3, true);
  const column = screen.children('.c-content');
  draw();
  const options = { width: 1280, cancel_btn_text: label('close'), onCancelReal: () => redraw(table) };
  modal.new(label('customizeRft'), screen, true, [], '', options).addClass('kesto-qable-rft-customizer');

  function draw(): void {
    const controls = (): JQuery => column.find('input, [role="button"]');
    const focused = controls().index(document.activeElement as HTMLElement);
    const restore = btn('button-white button-small', `${icon(icons.default)} ${label('Restore')}`, () => {
      page.restore(editing.layout);
      save();
    });
    column
      .empty()
      .append(div('kesto-qable-rft-customizer-head', [div('alert-desc', label('customizeRftDesc')), restore]));
    column.append(page.draw(editing));
    if (focused >= 0) controls()[focused]?.focus();
  }

  function save(): void {
    saveLayout(table.args, editing.layout);
    redraw(table);
    draw();
  }
}

/** Draws the header anew, by the stored layout, and has the rows follow. */
function redraw(table: Renderer): void {
  // New content has a station draw its module again, also behind an open dialog.
  const shown = table.container[0].isConnected ? table : vrel.qable.instances[table.args.id as string]?.table;
  if (!shown) return;
  const opener = (): HTMLElement | undefined => shown.container.find('.customize')[0];
  const [columns, former] = [shown.head_structure, opener()];
  shown.removeHeader();
  shown.createHeader(columns);
  replaceInFocus(former, opener());
  shown.reload();
}
