import { asButton } from '../../ui/elements/as-button';
import { attr } from '../../ui/elements/element';
import { icon } from '../../ui/elements/icon';
import { part } from '../../ui/elements/part';
import { boundImage } from '../renderer/bound-image';
import type { Drawing } from '../renderer/drawing';
import { onTap } from '../renderer/on-tap';

const BLOCK = 'kesto-header-block';
const NO_LOGO = 'Number(global_settings.top_bar_disable_logo) === 1';

/** The three blocks into which the entries go. The owner chooses their order. */
const blocks: Record<string, () => JQuery> = {
  menu: () =>
    part(
      'div',
      'menu_container',
      { class: `${BLOCK} col-md-4 col-xs-4`, ':style': '{ width: getMenuContainerWidth() }' },
      asButton(
        part('i', 'menu_icon', {
          class: globalThis.icon.burger,
          'v-bind:aria-label': "label('menu')",
          ':click': 'menu',
        }),
      ),
    ),
  logo: () =>
    part(
      'div',
      'logo_container',
      {
        class: `${BLOCK} col-md-3 col-xs-4`,
        ':style': '{ width: getLogoContainerWidth() }',
        'v-bind:class': `{ hiddenLogo: ${NO_LOGO} }`,
      },
      logo(),
    ),
  icon: () =>
    part('div', 'icon_container', {
      class: `${BLOCK} col-md-7 col-xs-4`,
      ':style': '{ width: getIconContainerWidth() }',
    }),
};

function logo(): JQuery {
  return attr(boundImage('getLogo()'), {
    'v-bind:class': `{ displayNone: ${NO_LOGO} }`,
    ':click': 'clickLogo($event)',
  });
}

export function headerTemplate(header: JQuery, { args }: Drawing): JQuery {
  const names = Object.keys(blocks);
  const sorted = String(global_settings.top_bar_container_sort ?? '')
    .split(',')
    .filter((name) => names.includes(name));
  for (const name of [...sorted, ...names.filter((other) => !sorted.includes(other))]) header.append(blocks[name]());

  const profile = part('div', 'profile_container', {
    'v-bind:aria-label': "label('profile')",
    ':html': 'getProfile()',
    ':click': 'clickProfileIcon',
  });
  const back = part(
    'div',
    'back_container',
    { 'v-bind:class': '{ hidden: !isBackRequired() }', ...onTap(args, 'back') },
    [
      icon('ion-chevron-left', { 'data-designer': 'back_icon' }),
      part('span', 'back_text', {}, label('back', null, true)),
    ],
  );
  return header.append(
    part('div', 'others_container', { class: `${BLOCK} col-md-2 col-xs-4` }, asButton(profile)),
    asButton(back),
  );
}
