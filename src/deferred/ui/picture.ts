import Panzoom from '@panzoom/panzoom';
import { pluginLoader } from '../../library/server/plugin-loader';
import { closeIcon } from '../../library/ui/elements/close-icon';
import { div } from '../../library/ui/elements/element';
import { img } from '../../library/ui/elements/img';
import { modal } from '../../library/ui/modal';
import { escapeHtml } from '../../pure/escape-html';
import { isOn } from '../../pure/flag';

/** Shows one picture on a dark ground. */
export function imgZoom(src: string, caption?: string): void {
  const picture = img(src)
    .attr('alt', caption ? '' : label('picture'))
    .css({ maxWidth: '100vw', maxHeight: 'calc(100vh - 90px)', objectFit: 'contain' });
  const block = div('kesto-block text-center', [picture, caption && div('color-white p-10', escapeHtml(caption))]);
  const dialog = modal.new('', block, true, [], null, {
    background: 'rgba(0,0,0,0.8)',
    width: window.innerWidth,
    force_fullscreen: true,
    social_bar: true,
    no_footer: true,
  });
  dialog.addClass('vrel-img-zoom no-box-shadow').find('.vrelModal-button-close').addClass('color-white');
  dialog.find('.vrelModal-content').append(closeIcon(() => dialog.close()).addClass('color-white'));
  if (pluginLoader.hasPlugin('imgZoom') && isOn(global_settings.enable_imgZoom)) vrel.try(() => makeZoomable(block[0]));
}

const WHEEL = { step: 0.1, animate: true };

/** Two fingers or the wheel with the control key zoom; one finger, a held mouse or the plain wheel move the picture. */
function makeZoomable(block: HTMLElement): void {
  // The listeners go with the block. By itself the package would also listen to the page, and for ever.
  const zoom = Panzoom(block, { minScale: 1, maxScale: 4, step: 1, animate: false, noBind: true });
  block.addEventListener('pointerdown', zoom.handleDown);
  block.addEventListener('pointermove', zoom.handleMove);
  for (const end of ['pointerup', 'pointerleave', 'pointercancel']) block.addEventListener(end, zoom.handleUp as any);
  // The finger that moves a zoomed picture would pull the sheet away with it.
  block.addEventListener('touchmove', (event) => zoom.getScale() > 1 && event.preventDefault(), { passive: false });
  block.addEventListener('touchend', () => zoom.getScale() === 1 && zoom.reset({ animate: true }));
  block.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      const { ctrlKey, deltaX, deltaY } = event;
      if (!ctrlKey) zoom.pan(-deltaX / 3, -deltaY / 3, { relative: true, animate: true });
      else if (deltaY > 0) zoom.zoomOut(WHEEL);
      else zoom.zoomIn(WHEEL);
    },
    { passive: false },
  );
}
