import { onDemand } from '../../on-demand';

type Script = typeof import('../../../files/on-demand/colour-picker');

/** The page has one panel. This is the input that it stands at, or will when its script has come. */
let wanted: HTMLInputElement | undefined;
let script: Script | undefined;
let isOpening = false;

export function openPanel(input: HTMLInputElement, alpha: boolean): void {
  if (isOpening) return;
  hidePanel();
  wanted = input;
  onDemand('colour-picker', (loaded) => {
    script = loaded;
    if (wanted === input) show(loaded, input, alpha);
  });
}

/** With an input, only if the panel is that one's. */
export function hidePanel(input?: HTMLInputElement): void {
  if (input && input !== wanted) return;
  wanted = undefined;
  script?.Coloris.close();
}

function show({ Coloris }: Script, input: HTMLInputElement, alpha: boolean): void {
  const shade = label('colour_shade');
  const a11y: any = { hueSlider: label('colour_hue'), alphaSlider: label('colour_opacity') };
  Object.assign(a11y, { instruction: shade, marker: `${shade}: {s}, {v}` });
  Coloris({ el: input, wrap: false, format: 'mixed', focusInput: false, margin: 8, alpha, a11y });
  // The package opens only at a click on its input.
  isOpening = true;
  input.dispatchEvent(new Event('click'));
  isOpening = false;

  const follow = (): void => Coloris.updatePosition();
  // The key is meant for the panel, not for the dialog below it.
  const leave = (event: KeyboardEvent): void => {
    if (event.key === 'Tab' && event.target === input) hidePanel();
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    hidePanel();
  };
  const closed = (): void => {
    window.removeEventListener('scroll', follow, true);
    window.removeEventListener('keydown', leave, true);
    if (document.activeElement?.closest('.clr-picker'))
      (input.nextElementSibling as HTMLElement).focus({ preventScroll: true });
  };
  window.addEventListener('scroll', follow, true);
  window.addEventListener('keydown', leave, true);
  input.addEventListener('close', closed, { once: true });
}
