import { type CustomStyles, customDesign } from '../../../../library/content/designs/custom-design';
import { deepMerge, isRecord } from '../../../../pure/deep-merge';
import { own } from '../../../../pure/own';
import type { Instance } from '../../definition';

const SIZES = ['479', '480', '1024'];
/** The designer's name for a view as a whole. */
export const WHOLE = 'kesto-htmlgen-container';
/** All that the designer has placed has this class, and its words stand in an element of this name. */
export const DESIGNED = 'kesto-htmlgen-ele';

/** What an element of some kind does, beside being shown. */
export type Kind = (element: HTMLElement, drawing: Drawing, id: string) => void;

/** One drawing of a designed view. All that it takes from the module is a copy. */
export interface Drawing extends Pick<Instance, 'moduleId' | 'viewId' | 'isKestovaContentManager'> {
  instanceId: string;
  container: JQuery;
  isPreview: boolean;
  /** The size whose markup is drawn, and that of the window. */
  primaryDevice: string;
  activeDevice: string;
  finalStyles: CustomStyles;
  /** Conditions, workflows and options, by element id. */
  elementArguments: Record<string, any>;
  kinds: Record<string, Kind>;
  /** The components whose styles and arguments have been taken in. */
  components: Set<string>;
  /** A click is on its way outwards, and has been answered. */
  preventClick: boolean;
  /** Run when the content goes. */
  ends: (() => void)[];
}

/** Adds what a template or a component sets. Some servers write "nothing" as an empty list, and that wipes no record. */
export function addSettings(target: Record<string, any>, settings: object | undefined): void {
  for (const [name, value] of Object.entries(settings ?? {})) {
    const present = own(target, name);
    if (isRecord(present) && isRecord(value)) addSettings(present, value);
    else if (!isRecord(present) || !Array.isArray(value) || value.length) deepMerge(target, { [name]: value });
  }
}

export function write_styles(drawing: Drawing): void {
  const { finalStyles, instanceId, primaryDevice, isKestovaContentManager } = drawing;
  if (!isKestovaContentManager)
    for (const size of SIZES) finalStyles[size] ??= deepMerge({}, finalStyles[primaryDevice]);
  customDesign(finalStyles, instanceId, '', `[data-designer="${WHOLE}"][data-gc-instance="${instanceId}"]`);
}

/** Calls back when no element of the view says any more that it is loading. */
export function onLoaded(drawing: Drawing, callback: () => void): void {
  const look = (): void => {
    if (drawing.container.find('[data-loaded="0"]').length) timer = setTimeout(look, 550);
    else callback();
  };
  let timer = setTimeout(look, 50);
  drawing.ends.push(() => clearTimeout(timer));
}
