import { getText } from '../../../../library/core/get-text';
import { asButton } from '../../../../library/ui/elements/as-button';
import { btn, btn_squared } from '../../../../library/ui/elements/button';
import { closeIcon } from '../../../../library/ui/elements/close-icon';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { removeCover, takeFocus } from '../../../../library/ui/focus';
import { icons } from '../../../../library/ui/icons/icons';
import { toast } from '../../../../library/ui/toast';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { tellHook } from '../../../expressions/hook-code';
import { onDemand } from '../../../on-demand';
import { closeSidePanels, openLeftPanel } from '../../../ui/navigation/side-panel';
import { whenRemoved } from '../../../ui/when-removed';
import { partsOf } from '../../blocks';
import type { Words } from '../../definition';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import type { Upload } from '../../saving/uploads';

/** Ways to dress the page before its picture is taken, of which one is in use. */
interface Group {
  title?: Words;
  buttons?: { icon?: string; title?: Words; click?: string | (() => void); active?: unknown }[];
}

export const screenshotsIn = (root: JQuery) =>
  partsOf(root, 'canvas.vrel-form-screenshot') as JQuery<HTMLCanvasElement>;

export const missingScreenshots = (screenshots: JQuery<HTMLCanvasElement>): Upload[] =>
  Array.from(screenshots.not('[data-uploaded]'), (canvas) => ({
    source: canvas,
    content: (done) => done(canvas.toDataURL('image/png')),
    name: `screenshot${random.string(8)}`,
    extension: '.png',
    isForced: true,
    stored: (address) => void $(canvas).attr({ 'data-download-url': address, 'data-uploaded': 1 }),
  }));

/** Opens the tool that takes a picture of a part of the page, and puts that into the field. */
export function screenshotButton(form: Form, tile: JQuery): JQuery {
  const option = optionsOf(form);
  let closeTool: (() => void) | undefined;
  const keep = (canvas: HTMLCanvasElement): void => {
    if (!isOn(option('multiple'))) screenshotsIn(tile.parent()).remove();
    const shot = $(canvas).removeAttr('style').addClass('vrel-form-screenshot').attr('aria-label', label('delete'));
    asButton(shot).on('click', () => {
      shot.remove();
      form.helpers.changed(tile);
    });
    tile.siblings('canvas').addBack().first().before(shot);
    form.helpers.changed(tile);
  };
  whenRemoved(tile, () => closeTool?.());
  return btn('button-blue button-tab button-bigger', label('take_photo'), () => {
    closeTool?.();
    closeTool = openTool(option, keep);
  });
}

/** Returns what closes it. */
function openTool(option: Options, keep: (canvas: HTMLCanvasElement) => void): () => void {
  const { buttons, ...settings } = parseJson(option('html2canvas_args'));
  const part = (): JQuery => $(document).find(option('html2canvas_selector') || 'body');
  const stage = div('vrel-screenshot-stage');
  const bar = div('vrel-screenshot-bar', [stage, closeIcon(close)], { tabindex: -1, 'data-html2canvas-ignore': '' });

  function offerShot(): void {
    $('.kesto-menu').removeClass('displayNone');
    show(btn('button-green', `${label('take_photo')} ${icon(icons.confirm)}`, shoot));
  }

  function shoot(): void {
    $('.kesto-menu').addClass('displayNone');
    show(btn('button-grey disabled', `${label('loading')}...`));
    const answered = (canvas?: HTMLCanvasElement): void => {
      if (!bar[0].isConnected) return;
      if (canvas) offerChoice(canvas);
      else {
        toast.new(label('something_went_wrong'), globalThis.icon.danger, 'danger');
        offerShot();
      }
    };
    const hooks = { beforePhoto: option('html2canvas_beforePhoto'), afterPhoto: option('html2canvas_afterPhoto') };
    photograph(part(), { ...settings, ...hooks }, answered);
  }

  function offerChoice(canvas: HTMLCanvasElement): void {
    show(
      div('vrel-screenshot-preview', $(canvas).removeAttr('style')),
      btn('button-grey is-retry', `${icon(globalThis.icon.reload)} ${label('retry')}`, offerShot),
      btn('button-green', `${label('choose')} ${icon(icons.next)}`, () => {
        close();
        keep(canvas);
      }),
    );
  }

  function show(...parts: JQuery[]): void {
    stage.empty().append(parts);
    bar[0].focus({ preventScroll: true });
  }

  function close(): void {
    if (!bar[0].isConnected) return;
    closeSidePanels();
    tellHook(option('html2canvas_onClose'));
    removeCover(bar);
  }

  offerShot();
  tellHook(option('html2canvas_onOpen'), { bar });
  takeFocus(bar.appendTo(document.body));
  if (buttons) openPanel(Object.values(buttons), part);
  return close;
}

function openPanel(groups: Group[], part: () => JQuery): void {
  const panel = openLeftPanel({ wide: true, noCloseButton: true }).addClass('vrel-screenshot-panel');
  for (const { title, buttons } of groups) {
    const row = div('vrel-screenshot-group');
    panel.append(newElement('h3').text(getText(title, true)), row);
    for (const { icon: picture, title: words, click, active } of Object.values(buttons ?? [])) {
      const square = btn_squared(6, 6, '', picture, getText(words, true), '', () => {
        for (const other of row.children()) $(other).toggleClass('active', square.is(other));
        tellHook(click, { part: part() });
      }).appendTo(row);
      if (isOn(active)) square.trigger('click');
    }
  }
}

/** Answers without a canvas when there is no picture to be had. */
function photograph(part: JQuery, args: Record<string, any>, done: (canvas?: HTMLCanvasElement) => void): void {
  const { beforePhoto, afterPhoto, ...settings } = args;
  onDemand(
    'screenshot-tool',
    async ({ html2canvas }) => {
      const carousels = part.find('.owl-carousel').addClass('html2canvas-taking-photo');
      tellHook(beforePhoto, { part });
      let canvas: HTMLCanvasElement | undefined;
      try {
        const onclone = (copy: Document, element: HTMLElement): void => {
          showAll(copy);
          settings.onclone?.(copy, element);
        };
        canvas = await html2canvas(part[0], { useCORS: true, logging: false, ...settings, onclone });
      } catch (error) {
        console.warn('No screenshot was taken.', error);
      }
      tellHook(afterPhoto, { part });
      carousels.removeClass('html2canvas-taking-photo');
      done(canvas?.width && canvas.height ? canvas : undefined);
    },
    () => done(),
  );
}

/** Browsers leave out what is out of view, and the tool would draw it squeezed. */
function showAll(copy: Document): void {
  const textContent = '* { content-visibility: visible !important }';
  copy.head.append(Object.assign(copy.createElement('style'), { textContent }));
}
