import { getText } from '../../../library/core/get-text';
import { storage } from '../../../library/core/storage';
import { btn } from '../../../library/ui/elements/button';
import { newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { own } from '../../../pure/own';
import { getUrlParameter, isPresent } from '../../../pure/url-parameter';
import { isEmbedded } from '../orders/embedded';
import { sidebar } from '../sidebar';
import { blocks, stationBlock } from './blocks';
import { buttonOf, markSeen, startCounter } from './counters';
import { currentView, frameHelpers, moduleOf } from './helpers';
import { stationOptions } from './permissions';

const LAST_OPENED = 'localUser.dashboard_clicked';
const RELOAD_PAUSE = 6000;

/** Staff find these in the same place at every business. All others follow. */
const FIRST = ['requests', 'finished', 'deleted', 'chats', 'calendar', 'events', 'day_end_closing'];
const BUILT_IN = ['dashboard', 'contentPlayer', 'all', 'settings'];

/** A bar with a button for each module, and below it the one that is open. */
export const dashboard = {
  icon: 'kesto-icon kesto-icon-home',

  init(): void {
    stationOptions().view ||= 'default';
    $('#kesto-header').addClass('kesto-header-hide');
    vrel.platforms.station.container.addClass('with-top-bar');
    // The token has left the address once it has logged in.
    const isLinkToOne = !!getUrlParameter('dash') && (isPresent('darida') || !!storage.get('darida'));
    const bar = blocks.container(12, 'auto', 0).toggleClass('displayNone', isLinkToOne || isEmbedded());

    const offered = dashboardModules().filter((key) => !BUILT_IN.includes(key));
    const keys = [...new Set([...FIRST.filter((key) => offered.includes(key)), ...offered])];
    const settings = (): void => vrel.platforms.station.forms.settings();
    bar.append(
      newElement('h1', '', 'station-head-title'),
      tool('kesto-icon-menu-9 button-dark', 'menu', () => sidebar.desktopOpen()).attr('data-key', 'menu'),
      keys.map(moduleButton),
      tool('kesto-icon-advanced button-dark', 'settings', settings).attr('data-float-right', 1),
      tool('kesto-icon-default button-gallery', 'reload', reload).attr('data-float-right', 1),
    );
    renewCaptions();
    bar.on('scroll', hideCovered);
    for (const key of keys) if (moduleOf(key)?.dashboardGetter) startCounter(key);
    firstButton().first().trigger('click');
  },
};

/** On phones the others pass below the buttons that stay, and half a word or icon would read as another one. */
function hideCovered(this: HTMLElement): void {
  const kept = $(this).children('[data-spoken="menu"], [data-key="requests"]').last();
  const edge = kept[0].getBoundingClientRect().right;
  // Before this is known, the bar would snap past its first buttons, which large text makes wide.
  Object.assign(this.style, { scrollPaddingInlineStart: `${edge}px`, scrollSnapType: 'x mandatory' });
  for (const button of kept.nextAll('.station-head-btn')) {
    const { left, right } = button.getBoundingClientRect();
    const fillsRoom = right > this.clientWidth - 10; // without it there would be nothing to press
    button.toggleAttribute('data-covered', left < edge && !fillsRoom);
  }
}

/** The keys of the modules that offer themselves to the dashboard of this view. */
export function dashboardModules(): string[] {
  const isOffered = (views: unknown): boolean =>
    views === true || (Array.isArray(views) && views.includes(frameHelpers.getCurrentView()));
  return Object.keys(vrel.platforms.station.modules).filter((key) => isOffered(moduleOf(key)?.dashboard));
}

/** Writes the words of the bar, in the language that is spoken now. */
export function renewCaptions(): void {
  for (const button of $('.station-head-btn')) {
    const { key = '', spoken } = button.dataset;
    const item = own(currentView()?.sidebar_menu, key);
    if (spoken) $(button).attr({ 'aria-label': label(spoken), title: label(spoken) });
    else $('.station-head-caption', button).html(getText(item ? item.text : key, true));
  }
  nameOpenModule();
}

/** For screen readers: people see which button is filled. */
function nameOpenModule(): void {
  $('.station-head-title').text($('.station-head-btn.active .station-head-caption').text());
}

/** A button without a word. `spoken` is the text key of its name. */
function tool(iconClasses: string, spoken: string, click: (this: HTMLElement) => void): JQuery {
  return btn('station-head-btn', icon(`kesto-icon ${iconClasses}`), click, { 'data-spoken': spoken });
}

function moduleButton(key: string): JQuery {
  const iconClasses = moduleOf(key)?.icon ?? '';
  const content = [icon(iconClasses), newElement('span', '', 'station-head-caption')];
  return btn('station-head-btn', content, () => open(key), { 'data-key': key, 'data-icon': iconClasses });
}

let pause = 0;

function reload(this: HTMLElement): void {
  vrel.station.rerender();
  this.classList.add('disabled');
  clearTimeout(pause);
  pause = window.setTimeout(() => this.classList.remove('disabled'), RELOAD_PAUSE);
}

/** The module that the address asks for, else the one that was open last. */
function firstButton(): JQuery {
  const [asked, notice] = [getUrlParameter('dash'), getUrlParameter('s-a-c-n')];
  if (!asked && notice === 'booking') return buttonOf('calendar');
  const wanted = buttonOf(asked || (notice ? 'requests' : storage.get(LAST_OPENED))).filter('[data-icon]');
  return wanted.length ? wanted : buttonOf('requests');
}

function open(key: string): void {
  const button = buttonOf(key);
  markSeen(key);
  storage.set(LAST_OPENED, key);
  if (button.hasClass('active') && !button.hasClass('reclick')) return;

  for (const other of $('.station-head-btn')) reset($(other));
  button.addClass(`active ${frameHelpers.getDashboardClass(key)}`).attr('aria-current', 'page');
  nameOpenModule();
  // On a narrow screen it may stand beyond the edge, and the bar would snap back to where it was.
  const isBeyond = button[0]?.getBoundingClientRect().right > window.innerWidth;
  button[0]?.scrollIntoView?.({ block: 'nearest', inline: isBeyond ? 'center' : 'nearest' });
  stationBlock(1).parent().remove();
  const block = blocks.container(12, 'auto', 1, null, true).attr({ 'data-module-id': key, 'data-dashboard-no': 1 });
  vrel.platforms.station.modules.all.init(key, 'default', block, moduleOf(key)?.opts);
}

/** Takes back what a module has done to its button. What nobody has seen yet keeps its mark. */
function reset(button: JQuery): void {
  const mark = button.hasClass('new-amount') ? ' new-amount' : '';
  button.attr('class', `kesto-btn station-head-btn${mark}`).removeAttr('style aria-current');
  if (button.is('[data-icon]')) button.find('i').attr('class', button.attr('data-icon') ?? '');
}
