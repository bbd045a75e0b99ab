import { div } from '../../../library/ui/elements/element';

type Tool = (...values: any[]) => void;

type PictureId = string | number;

/** The administrators' editors are no part of the app: a plug-in may have put them on `vrel`, or among its `modules`. */
export interface AdminTools {
  htmlGenerator?: { init?: Tool };
  cms?: { categoryBrowser?: Tool };
  gallerio?: {
    show(
      gallery: string,
      chosen: (id: PictureId) => void,
      options: { preselected_picture: PictureId; hideOtherGalleries: boolean },
    ): void;
  };
}

/** Stands below the value, in the place of a button whose tool is missing. */
export const chosenElsewhere = (): JQuery => div('vrel-form-note', label('chosen_elsewhere'));
