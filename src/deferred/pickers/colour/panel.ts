import { onDemand } from '../../on-demand';

type Script = OnDemandScripts['colour-picker'];

/** The page has one panel. This is the input that it stands at, or will when its script has come. */
let wanted: HTMLInputElement | undefined;
let script: Script | undefined;

export function openPanel(input: HTMLInputElement, alpha: boolean): void {
  wanted = input;
  onDemand('colour-picker', (loaded) => {
    script = loaded;
    loaded.Coloris.close();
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
  // The package opens only at a click on its element. One on the input would bring up a screen keyboard.
  const anchor = Object.assign(document.createElement('data'), { value: input.value });
  const opener = document.activeElement as HTMLElement;
  const shade = label('colour_shade');
  const sliders = { hueSlider: label('colour_hue'), alphaSlider: label('colour_opacity') };
  const a11y: any = { ...sliders, instruction: shade, marker: `${shade}: {s}, {v}` };
  input.before(anchor);
  Coloris({ el: anchor, wrap: false, format: 'mixed', focusInput: false, margin: 8, alpha, a11y });
  anchor.dispatchEvent(new Event('click'));

  const follow = (): void => Coloris.updatePosition();
  const leave = (event: KeyboardEvent): void => {
    if (event.key === 'Escape') event.stopPropagation(); // it is meant for the panel, not for the dialog below
    if (event.key === 'Escape' || event.target === input) hidePanel();
  };
  window.addEventListener('scroll', follow, true);
  window.addEventListener('keydown', leave, true);
  anchor.addEventListener('input', () => $(input).val(anchor.value).trigger('input'));
  anchor.addEventListener('close', () => {
    window.removeEventListener('scroll', follow, true);
    window.removeEventListener('keydown', leave, true);
    anchor.remove();
    if (document.activeElement?.closest('.clr-picker')) opener.focus({ preventScroll: true });
  });
}
