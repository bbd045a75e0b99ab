import { div } from '../../../library/ui/elements/element';

type Tool = (...values: any[]) => void;

/** The administrators' editors are no part of the app: a plug-in may have brought them. */
export const adminTools = () =>
  vrel as {
    htmlGenerator?: { init?: Tool };
    modules?: { cms?: { action?: { cmsBrowser?: Tool } } };
    cms?: { categoryBrowser?: Tool };
  };

/** Stands below the value, in the place of a button whose tool is missing. */
export const chosenElsewhere = (): JQuery => div('vrel-form-note', label('chosen_elsewhere'));
