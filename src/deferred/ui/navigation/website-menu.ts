import { getText } from '../../../library/core/get-text';
import { asButton } from '../../../library/ui/elements/as-button';
import { iconTitle, type Text } from '../../../library/ui/elements/display/tiles';
import { type Content, div } from '../../../library/ui/elements/element';
import { img } from '../../../library/ui/elements/img';
import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { openRightPanel } from './side-panel';

interface Entry {
  type?: 'title';
  title: Text;
  icon?: string;
  image?: string;
  click?: () => void;
  condition?: () => unknown;
}

const LOOK = 'background:linear-gradient(135deg, #2bd1a5 ,#2face5)!important;color:#fff';

/** The menu of the platform's own web site on phones. */
export function websiteMobile(entries: Entry[], footer?: Content, hideTrial?: unknown, homePath?: string): JQuery {
  const panel = openRightPanel({ withOverlay: true, wide: true }).addClass('kesto-website-menu');
  panel.attr('style', (_position, layer) => `${layer};${LOOK}`);
  const logo = asButton(img('/assets/img/logo_w.png').attr({ alt: label('home') })).on('click', () => {
    if (globalThis.no_logo_click !== true) location.href = `/${homePath || ''}`;
  });
  panel.append(logo, div('kesto-block').css('height', 50));
  for (const entry of [...entries, trial(isOn(hideTrial))]) {
    if (entry.condition && entry.condition() === false) continue;
    panel.append(entry.type === 'title' ? div('kesto-block title', getText(entry.title)) : row(entry));
  }
  return isUnset(footer) ? panel : panel.append(div('kesto-block text-center color-white', footer));
}

const trial = (isHidden: boolean): Entry => ({
  title: label('try_for_free'),
  icon: 'kesto-icon kesto-icon-devices',
  condition: () => globalThis.no_pricing !== true && globalThis.$isLoggedIn === false && !isHidden,
  click: () => {
    location.href = '/register/';
  },
});

function row({ image, icon, title, click }: Entry): JQuery {
  const tile = iconTitle(image || `kesto-icon ${icon ?? ''}`, title, !!image);
  return asButton(tile).on('click', () => click?.());
}
