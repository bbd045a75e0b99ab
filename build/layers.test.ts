import { expect, test } from 'vitest';
import { checkLayers } from './layers.js';

test.each<[file: string, imported: string, complaint?: string]>([
  ['src/library/ui/a.ts', 'src/library/ui/modal/b.ts'],
  ['src/library/ui/a.ts', 'src/pure/b.ts'],
  ['src/deferred/ui/a.ts', 'library:src/library/lifecycle/b.ts'],
  ['src/library/core/a.ts', 'src/library/ui/b.ts', 'lies above it'],
  ['src/deferred/pickers/a.ts', 'src/deferred/forms/b.ts', 'lies above it'],
  ['src/library/ui/index.ts', 'src/library/ui/for-plugins.ts'],
  ['src/deferred/index.ts', 'src/deferred/ui/for-plugins.ts'],
  ['src/deferred/ui/popover/index.ts', 'src/deferred/ui/for-plugins.ts', 'is for plug-ins'],
  ['src/deferred/forms/a.ts', 'library:src/library/ui/for-plugins.ts', 'is for plug-ins'],
  ['src/library/ui/icons/icons.ts', 'src/pure/icons.ts'],
  ['src/deferred/forms/a.ts', 'src/pure/icons.ts', 'a table of its own'],
  ['src/deferred/attic/a.ts', 'src/pure/b.ts', 'src/deferred/attic has no place'],
])('%s imports %s', (file, path, complaint) => {
  const check = () =>
    checkLayers([{ inputs: { [file]: { bytes: 1, imports: [{ path, kind: 'import-statement' }] } } }]);
  if (complaint) expect(check).toThrow(complaint);
  else expect(check).not.toThrow();
});
