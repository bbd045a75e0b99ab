/** Hands over what a script exports, at once when it has been loaded before. Without `failed` a popup tells of a failure. */
export function onDemand<Name extends keyof OnDemandScripts>(
  name: Name,
  ready: (script: OnDemandScripts[Name]) => void,
  failed?: () => void,
): void {
  const page = globalThis as unknown as OnDemandScripts;
  // Asked for by its path, so that all who want it at the same time share one download.
  vrel.require(name, () => ready(page[name]), `custom2/${name}.js`, false, failed);
}
