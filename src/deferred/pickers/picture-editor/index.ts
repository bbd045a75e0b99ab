import type { Unset } from '../../../pure/nothing';
import { type EditorOptions, PictureEditor } from './editor';
import { Model } from './model';

let newest: PictureEditor | undefined;

/** An older editor keeps its own picture and settings, so that its form never saves those of another. */
export function openEditor(source: string | Unset, options?: EditorOptions | Unset): PictureEditor {
  imageEditor.model = new Model();
  newest = new PictureEditor(source, options, imageEditor.model);
  return newest;
}

/** The editor that was opened last, as plug-ins know it. */
export const imageEditor = {
  model: new Model(),
  init: (source: string | Unset, options?: EditorOptions | Unset): JQuery => openEditor(source, options).element,
  setActiveDrawer: (name: string): void => newest?.setActiveDrawer(name),
  enableDrawers: (): void => newest?.enableDrawers(),
  render: (): void => newest?.render(),
  renderNavigationView: (): JQuery | undefined => newest?.renderNavigationView(),
  changeTab: (name: string): void => newest?.changeTab(name),
  renderOptionsView: (): JQuery | undefined => newest?.renderOptionsView(),
  renderImageView: (): JQuery | undefined => newest?.renderImageView(),
  getResult: (): string => newest?.getResult() ?? '',
  reset: (): void => newest?.reset(),
  resetOptions: (): void => imageEditor.model.resetOptions(),
  /** For plug-ins. */
  getElement: (): JQuery | undefined => newest?.element,
};
