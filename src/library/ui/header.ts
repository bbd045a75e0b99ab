import { asButton } from './elements/as-button';
import { div } from './elements/element';
import { icon } from './elements/icon';

const ACTIVE = 'button-header-border fw-600';

/** Marks and icons of the bar at the top. */
export const header = {
  /** Marks the entry whose section is open, in place of the last one. */
  activate(entry: JQuery): void {
    entry.closest('#kesto-header').find('.button-header-border').removeClass(ACTIVE);
    entry.children('div').first().addClass(ACTIVE);
  },

  /** Adds an icon at the end of the bar. */
  new_icon(iconClasses: string, onClick: (mark: JQuery) => void): JQuery {
    const bar = vrel.header.active_header ?? $('#kesto-header');
    let block = bar.children('.kesto-header-block.icons');
    if (!block.length) block = div('kesto-header-block icons fright col-md-1 col-xs-4').appendTo(bar);
    const mark = asButton($(icon(iconClasses)));
    return mark.on('click', () => onClick(mark)).appendTo(block);
  },
};
