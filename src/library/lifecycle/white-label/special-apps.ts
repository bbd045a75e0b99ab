import { appId } from '../../core/running-app';
import { css } from '../../core/style-tags';

/** Looks that single customers have had made, by package id. */
const LOOKS: Record<string, () => void> = {
  'com.vrelhaven.lakeside': () => {
    styleMenu('#20394a', 'Georgia, serif');
    fadeLogoOnScroll();
  },
};

const done = new Set<string>();

/** Applies the look of the running app, once: it lasts as long as the page. */
export function specialApps(): void {
  const id = appId();
  if (done.has(id)) return;
  done.add(id);
  LOOKS[id]?.();
}

function styleMenu(background: string, font: string): void {
  css.new(
    `#menu { background: ${background}; font-family: ${font}; }
    #menu .menu-opt { padding: 20px; border-bottom: 1px solid #fff; color: #fff; font-size: 16px; font-weight: 400; }
    #menu .menu-opt i { display: none; }`,
    'special-app',
  );
}

/** The logo makes room once the guest has begun to read. */
function fadeLogoOnScroll(): void {
  document.addEventListener(
    'scroll',
    ({ target }) => {
      if (!(target instanceof HTMLElement) || target.id !== 'main') return;
      $('.kesto-element-headers [data-designer="logo_container"]').css('opacity', target.scrollTop <= 40 ? 1 : 0);
    },
    true,
  );
}
