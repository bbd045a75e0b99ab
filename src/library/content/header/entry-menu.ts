import { newElement } from '../../ui/elements/element';

const ENTRIES = '.kesto-element-bars > .kesto-element-bars-entry:not(.displayNone)';

/** Offers the entries of the bottom bar in a menu below the profile icon. */
export function openEntryMenu(): void {
  const anchor = $('.kesto-element-headers').find('[data-designer="profile_photo"], [data-designer="icon_profile"]');
  const close = (): void => vrel.plugins.popover.destroy(anchor.first());
  const rows = $(ENTRIES)
    .get()
    .map((entry) => menuRow($(entry), close));
  const settings = { no_close_button: true, auto_destroy: true };
  const menu = vrel.plugins.popover.container(anchor.first(), 'bottom', rows, '', 0, '', settings);
  menu.parent().css('background-color', $('.kesto-element-bars').css('background-color'));
}

function menuRow(entry: JQuery, close: () => void): JQuery {
  const name = (entry.attr('data-designer') ?? '').replace('bar_', '');
  const icon = entry.children('i').first();
  const colour = icon.css(icon.is('[class*="kesto-icon"]') ? 'background-color' : 'color');
  const large = icon.clone().removeAttr('data-designer').addClass('f-30');
  const text = newElement('span').text(entry.children('span').text());
  return vrel.ele
    .link('button-no-bg w-100', [large, text], (event) => {
      event.preventDefault();
      const { bars } = vrel.play.methods as Record<string, any>;
      bars[name]?.[`click_${name}`]?.();
      close();
    })
    .css({ color: colour, justifyContent: 'flex-start' });
}
