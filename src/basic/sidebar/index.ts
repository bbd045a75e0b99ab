import { buildEntry } from './build-info';
import { guestEntries, logoutEntry } from './entries';
import { drawHead } from './head';
import { closeBesidePages, toggleMenu } from './toggle';

type Click = (entry: JQuery) => void;

const OPTIONS = '#sidebar-options';

/**
 * The menu of the guest's app. Its contents follow the app's state: who changes that clears the menu and sets it anew.
 * Plug-ins add entries and sections of their own.
 */
export const sidebar = {
  menu_container(): JQuery {
    return $('#menu');
  },

  /** Where entries without a section go, until the menu is set for the first time. */
  container(): JQuery {
    return $('#menu #sidebar-offers');
  },

  /** Adds an entry that closes the menu and then does its work. */
  new(_label: string, icon: string, prepend = false, clickFn?: Click): JQuery {
    const entry = vrel.ele.div('menu-opt', `${vrel.ele.icon(icon)} ${label(_label)}`);
    if (clickFn)
      entry.on('click', () => {
        sidebar.close();
        clickFn(entry);
      });
    sidebar.newEntry(entry, 'options', prepend);
    return entry;
  },

  newEntry(content: JQuery | string, sidebar_id?: string, prepend = false): void {
    // `$` takes markup that begins with text for a selector.
    const entry = $((typeof content === 'string' ? $.parseHTML(content, document, true) : content) as JQuery);
    entry.filter('.menu-opt').attr({ role: 'button', tabindex: 0 });
    const section = sidebar_id ? $(`#menu #sidebar-${sidebar_id}`) : sidebar.container();
    if (sidebar_id && prepend) section.prepend(entry);
    else section.append(entry);
  },

  /** Adds a header that shows and hides the element with the id. `click` starts it open. For plug-ins. */
  newOption(text: JQuery | string, id: string, click = false): void {
    const header = vrel.ele.div(`menu-opt ${id}`, [text, vrel.ele.icon('ion-chevron-up')]);
    header.attr('aria-expanded', 'false').on('click', () => {
      const isOpen = !header.hasClass('active');
      header.toggleClass('active', isOpen).attr('aria-expanded', String(isOpen));
      header.children('i').last().toggleClass('ion-chevron-up', !isOpen).toggleClass('ion-chevron-down', isOpen);
      $(`#${id}`).toggleClass('hidden', !isOpen);
    });
    sidebar.newEntry(header, 'options');
    if (click) header.trigger('click');
    else $(`#${id}`).addClass('hidden');
  },

  /** Adds a section, or with `returnMenu` only builds it. With `NotContentRelative` it outlives the next `clear`. */
  newFullMenu(entries: JQuery[], id: string, returnMenu = false, NotContentRelative = false): JQuery | undefined {
    const section = vrel.ele.div('full-menu vrel-full-menu sidebar-offers', entries, { id });
    const header = $('#menu .menu-opt').filter((_index, option) => option.classList.contains(id));
    section.toggleClass('hidden', header.is(':not(.active)'));
    if (returnMenu) return section;
    section.appendTo(NotContentRelative ? '#menu .menu-navigation' : OPTIONS);
    return undefined;
  },

  clear(): void {
    $(OPTIONS).empty();
    app.init['sidebar-set'] = false;
  },

  /** Builds the menu, once until the next `clear`. */
  set(_unused?: boolean): void {
    if (app.init['sidebar-set']) return;
    $('#sidebar-offers, #sidebar-closer').remove();
    const closer = vrel.ele.div('', vrel.ele.icon(icon.close), { id: 'sidebar-closer', role: 'button', tabindex: 0 });
    closer.attr('aria-label', label('close')).on('click', () => $('#menu-icon').trigger('click'));
    $('#menu .menu-navigation').append(closer);
    $('#asteriks').text(qk_currency_asterikstext || '');
    $('#sidebar-room').empty();

    drawHead();
    if (app.station_enabled !== true) {
      sidebar.clear();
      sidebar.newFullMenu([], 'sidebar-filters');
      for (const entry of guestEntries()) sidebar.newEntry(entry, 'options');
    }
    if (login.isLoggedIn()) sidebar.newEntry(logoutEntry(), 'options');
    sidebar.newEntry(buildEntry(), 'options');
    sidebar.bind();
    app.init['sidebar-set'] = true;
  },

  bind(): void {
    $('#menu-icon').off().on('click', toggleMenu);
    $(window).off('resize.menu').on('resize.menu', closeBesidePages);
    $('#menu').off('keydown').on('keydown', '[role="button"]', pressByKey).on('keydown', leaveByKey);
  },

  close(): void {
    $('#menu-icon.open').trigger('click');
  },

  open(): void {
    $('#menu-icon:not(.open)').trigger('click');
  },
};

function leaveByKey(event: JQuery.TriggeredEvent): void {
  if (event.key === 'Escape') sidebar.close();
}

/** Entries only look like buttons. One that takes keys by itself has done so already. */
function pressByKey(event: JQuery.TriggeredEvent): void {
  if (!['Enter', ' '].includes(event.key ?? '') || event.isDefaultPrevented()) return;
  event.preventDefault();
  $(event.currentTarget).trigger('click');
}
