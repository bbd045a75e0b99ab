import { asButton } from '../../ui/elements/as-button';
import { div } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { blocks } from './blocks';
import { buildHeader } from './configured';

/** A header of blocks, which the station and plug-ins put together. */
export const blockHeader = {
  /** Builds what a description says, into a header that is there or a new one. */
  init: buildHeader,

  /** An empty header, put first into the target. */
  new(target?: JQuery | Element | null, withMenuIcon?: boolean): JQuery {
    const header = div('z-depth-1', withMenuIcon === true && menuIcon(), { id: 'kesto-header' });
    if (target) $(target as Element).prepend(header);
    return header;
  },

  /** Moves the mark of the open entry to the element. */
  activate(element: JQuery): void {
    const mark = 'button-header-border fw-600';
    element.closest('#kesto-header').find('.button-header-border').removeClass(mark);
    element.children('div').first().addClass(mark);
  },

  /** Gives headers the app's colours. */
  write_css(): void {
    const main = global_settings.mobile_color || 'var(--main)';
    const contrast = 'var(--on-main)'; // the owner's choice, if it can be read
    const station = 'body[data-platform="station"]';
    $('style.kesto-header').remove();
    $('<style class="kesto-header">')
      .text(
        `.button-header { background-color: ${main} !important; color: ${contrast} !important; }
        .button-header-inverted { background-color: ${contrast} !important; color: ${main} !important; }
        ${station} .button-header-border { border-bottom: 4px solid ${contrast} !important; }
        ${station} #kesto-header div.kesto-header-block.icon-text { border-color: ${contrast} !important; }`,
      )
      .appendTo(document.body);
    $('#menu-icon > span').css('background-color', contrast);
  },

  ...blocks,

  /** Where the builders put their blocks. Whoever makes a header sets it. */
  active_header: undefined as JQuery | undefined,
};

function menuIcon(): JQuery {
  const button = asButton($(icon(`${globalThis.icon.burger} pointer`, { 'aria-label': label('menu') })));
  button.css('margin-left', 30).on('click', () => {
    if ($(document.body).hasClass('station-sidebar-show')) vrel.sidebar.desktopClose();
    else vrel.sidebar.desktopOpen();
  });
  return div('col-md-1 col-xs-2', button);
}
