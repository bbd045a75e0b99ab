import { link } from '../../ui/elements/button';
import { newElement } from '../../ui/elements/element';

const ENTRIES = '.kesto-element-bars > .kesto-element-bars-entry:not(.displayNone, .requiresAuth, .in-header)';

/** Offers the entries of the bottom bar in a menu below the profile icon. */
export function openEntryMenu(): void {
  const { popover } = vrel.plugins;
  const header = $('.kesto-element-headers').first();
  const anchor = header.find('[data-designer="profile_photo"], [data-designer="icon_profile"]');
  const rows = $(ENTRIES)
    .get()
    .map((entry) => menuRow($(entry), () => popover.destroy(anchor)));
  const menu = popover.container(anchor, 'bottom', rows, '', 0, '', { no_close_button: true, auto_destroy: true });
  menu.parent().css('background-color', $('.kesto-element-bars').css('background-color')); // its arrow takes the colour too
}

function menuRow(entry: JQuery, close: () => void): JQuery {
  const name = (entry.attr('data-designer') ?? '').replace('bar_', '');
  const icon = entry.children('i').first();
  const colour = icon.css(icon.is('[class*="kesto-icon"]') ? 'background-color' : 'color');
  const large = icon.clone().removeAttr('data-designer').addClass('f-30');
  const text = newElement('span').text(entry.children('span').text());
  return link('button-no-bg w-100', [large, text], (event) => {
    event.preventDefault();
    const { bars } = vrel.play.methods as Record<string, any>;
    bars[name]?.[`click_${name}`]?.();
    close();
  }).css({ color: colour, justifyContent: 'flex-start' });
}
