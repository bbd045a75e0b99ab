import { expect, test } from 'vitest';
import { members } from '../deferred';
import { members as tools } from '../deferred/tools';

test('the build finds the names of all that the deferred scripts add, and of nothing else', () => {
  expect([...__MEMBERS__.deferred].sort()).toEqual(Object.keys(members).sort());
  expect([...__MEMBERS__.tools].sort()).toEqual(Object.keys(tools).sort());
});
