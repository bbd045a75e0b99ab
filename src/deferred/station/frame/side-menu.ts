import { askFirst } from '../../../library/ui/modal/templates/messages';
import { eachListed } from '../../../pure/each-listed';
import { escapeHtml } from '../../../pure/escape-html';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import { sidebar } from '../sidebar';
import type { Entry } from '../sidebar/entry';
import { drawer, lines } from '../sidebar/parts';
import { blocks } from './blocks';
import { currentView, frameHelpers, moduleOf } from './helpers';
import { clean } from './page';

type Item = Record<string, any>;

/** Opens a page of the administration site, signed in as this station. */
export const customize = {
  customInit: true,
  icon: 'kesto-icon kesto-icon-edit2 alert-kesto',
  opts: { permission: 'perm_editOffers' },

  init(_block?: JQuery | Unset, opts?: { link?: string } | Unset): void {
    const address = options.uri.wp_iframe((opts || {}).link);
    if (isDeviceApp) external(address);
    else window.open(address, '_blank', 'noopener');
  },
};

/** Gives the view an item for each page of the administration site that this station may see. */
export function addPermittedLinks(): void {
  const { permissions, modules } = vrel.platforms.station;
  eachListed(permissions, "the station's links", ({ link, icon }, key) => {
    if ((link || link === '') && frameHelpers.getPermission(key))
      items()[key] = { icon, text: key, opensElsewhere: true, customClick: () => modules.customize.init('', { link }) };
  });
}

export function drawSideMenu(): void {
  const offered = eachListed(
    items(),
    'the side menu',
    (item, key) =>
      guarded(() => item.condition?.()) !== false && {
        id: key,
        title: item.text,
        icon: (moduleOf(key) ?? item).icon,
        click: () => open(key, item),
        no_activation: item.opensElsewhere,
      },
  );
  const entries: Entry[] = [
    ...offered,
    { title: 'changeLang', icon: 'kesto-icon kesto-icon-languages', click: chooseLanguage },
    { title: 'logout', icon: 'ion-log-out error-red', click: askToLogOut },
  ];
  // In an element of its own, a station that is called "settings" is no text key.
  const title = `<span>${escapeHtml(username)}</span>`;
  const group = { id: 'your_app', type: 'menu', title, icon: 'ion-home', entries };
  globalThis.$sidebar = { station: group };
  draw();
}

/** Draws the same entries in the language that is spoken now. The chosen one stays chosen. */
export function renewSideMenu(): void {
  if (!drawer().length) return;
  const chosen = lines().index(lines().filter('.active'));
  draw();
  if (chosen >= 0) lines().eq(chosen).addClass('active').attr('aria-current', 'page');
}

function draw(): void {
  sidebar.init(null, $('div#main'), false);
  // The only group is the menu's head, and nothing to press.
  drawer().filter('.single-group').find('.group-top').removeAttr('role tabindex title');
}

const items = (): Record<string, Item> => currentView()?.sidebar_menu ?? {};

function open(key: string, item: Item): void {
  if (item.customClick) {
    item.customClick();
    return;
  }
  const { modules } = vrel.platforms.station;
  clean();
  sidebar.desktopClose();
  modules.all.temp_data.back_button = key !== 'dashboard';
  if (key === 'dashboard') modules.dashboard.init();
  else if (item.click) {
    item.click();
    return;
  } else {
    const block = blocks.container(12, 'auto', key).attr('data-module-id', key).addClass('fullscreen-module');
    modules.all.init(key, 'table', block, optionsOf(key));
  }
  if (moduleOf(key)?.getOrders === true) vrel.station.rerender();
}

/** A module may have options of its own for each view. */
function optionsOf(key: string): object {
  const { opts } = moduleOf(key) ?? {};
  return own(opts, frameHelpers.getCurrentView()) || opts || {};
}

function chooseLanguage(): void {
  sidebar.desktopClose();
  language.modal();
}

function askToLogOut(): void {
  sidebar.desktopClose();
  askFirst(() => {
    loader.start();
    login.logout(false, false, true);
  });
}
