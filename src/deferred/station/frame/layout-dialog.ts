import { btn, btn_squared } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import { toast } from '../../../library/ui/toast';
import { labelHtml } from '../../../pure/label-html';
import { own } from '../../../pure/own';
import { currentView, frameHelpers, moduleOf } from './helpers';
import { storedSettings } from './stored-settings';
import { dashboardModules } from './top-bar';

/** What a plug-in's dashboard of tiles offers for arranging them. The usual dashboard has no tiles. */
interface Grid {
  on(cell: string | undefined): void;
  off(cells: 'all'): void;
  save_sort(added: number): void;
}

const grid = (): Grid => moduleOf('dashboard')?.settings;

/** Lets staff resize the tiles of the dashboard, and add more. */
export function arrangeDashboard(): void {
  modal.closeAll();
  if (frameHelpers.getActiveModule() !== 'dashboard') frameHelpers.clickModule('dashboard');
  for (const cell of vrel.platforms.station.container.find('div.dashboard-grid')) grid().on(cell.dataset.name);

  const end = (): void => {
    grid().off('all');
    notice.close();
  };
  const buttons = [
    btn('button-dark m-4', label('close'), end),
    btn('button-green m-4', `${icon(globalThis.icon.plus_circle)} ${label('new')}`, () => chooseModule(end)),
  ];
  const notice = toast.new(div('', buttons), null, ' button-white', '', false, null, () => grid().off('all'));
}

function chooseModule(endArranging: () => void): void {
  const tiles = dashboardModules().map((key) =>
    btn_squared(4, 6, 'button-grey', moduleOf(key)?.icon, labelHtml(key), '', () => {
      endArranging();
      addTile(key);
    }),
  );
  modal.new('', div('vrel-modal-choices', tiles), true);
}

function addTile(key: string): void {
  const view = frameHelpers.getCurrentView();
  const tiles = currentView()?.dashboard ?? [];
  tiles.push({ module: key, enabled: true, size: 12, height: '70vh', opts: own(moduleOf(key)?.opts, view) ?? {} });
  storedSettings.put(`dashboard-${view}`, tiles);
  grid().save_sort(tiles.length - 1);
  modal.closeAll();
  frameHelpers.clickModule('dashboard');
  grid().off('all');
}
