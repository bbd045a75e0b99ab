/** What each script of `src/files/on-demand/` exports. */
interface Scripts {
  'colour-picker': typeof import('../files/on-demand/colour-picker');
  'code-editor': typeof import('../files/on-demand/code-editor');
  'design-handles': typeof import('../files/on-demand/design-handles');
  'drag-sorting': typeof import('../files/on-demand/drag-sorting');
  'picture-tools': typeof import('../files/on-demand/picture-tools');
  'rich-text': typeof import('../files/on-demand/rich-text');
  'screenshot-tool': typeof import('../files/on-demand/screenshot-tool');
  'sheet-writer': typeof import('../files/on-demand/sheet-writer');
  'signature-pad': typeof import('../files/on-demand/signature-pad');
  'user-agent': typeof import('../files/on-demand/user-agent');
}

/** Hands over what a script exports, at once when it has been loaded before. Without `failed` a popup tells of a failure. */
export function onDemand<Name extends keyof Scripts>(
  name: Name,
  ready: (script: Scripts[Name]) => void,
  failed?: () => void,
): void {
  const page = globalThis as unknown as Scripts;
  // Asked for by its path, so that all who want it at the same time share one download.
  vrel.require(name, () => ready(page[name]), `custom2/${name}.js`, false, failed);
}
