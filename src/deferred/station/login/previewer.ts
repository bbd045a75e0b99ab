import { replaceSettings } from '../../../library/apps/settings';
import { styles } from '../../../library/content/colour-sheet';
import { btn } from '../../../library/ui/elements/button';
import { PREVIEWER_LOOK } from '../../../pure/deployment';

/** A previewer belongs to no business until somebody logs in, so its dialog has the platform's own look. */
export const previewer = {
  takeColours(): void {
    replaceSettings({ 'social-head': 'transparent', ...PREVIEWER_LOOK.colours });
    globalThis.$keepSignInOpen = true;
  },

  decorate(dialog: JQuery): void {
    const { picture, maker } = PREVIEWER_LOOK;
    dialog.addClass('login-previewer').css('background-image', `url("${$basedir}${picture}")`);
    btn('login-maker', maker, () => external(`https://${maker}`)).appendTo(dialog);
  },

  /** Without the picture behind it the bar needs a ground of its own. */
  cancelled(): void {
    Object.assign(global_settings, { 'social-head-icons': '#A3C837', 'social-head': '#fff' });
    styles();
  },
};
