import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';

test('the notices of all packages that the app is made of go with it, and whole texts where they only name a licence', async () => {
  const [notices, { dependencies }] = await Promise.all([
    readFile('dist/app/licences.txt', 'utf8'),
    readFile('package.json', 'utf8').then(JSON.parse),
  ]);
  const named = notices.match(/^\S+(?= \d\S* \()/gm);
  expect(named).toEqual(expect.arrayContaining(Object.keys(dependencies)));
  expect(notices).toMatch(/^font-awesome .*\n\nSIL OPEN FONT LICENSE/m);
});
