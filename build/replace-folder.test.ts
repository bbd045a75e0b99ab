import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { replaceFolder } from './replace-folder.js';

test('of commands that put their folders in place at the same moment none fails, and one folder stays whole', async () => {
  const root = await mkdtemp(join(tmpdir(), 'replace-'));
  onTestFinished(() => rm(root, { recursive: true }));
  const files = Array.from({ length: 30 }, (_, number) => `${number}.js`);
  for (let round = 0; round < 20; round++) {
    const folders = ['start', 'dev', 'test'].map((name) => join(root, name));
    for (const folder of folders) {
      await mkdir(folder);
      await Promise.all(files.map((file) => writeFile(join(folder, file), '')));
    }
    await Promise.all(folders.map((folder) => replaceFolder(folder, join(root, 'app'))));
    expect(await readdir(root)).toEqual(['app']);
    expect((await readdir(join(root, 'app'))).sort()).toEqual([...files].sort());
  }
});
