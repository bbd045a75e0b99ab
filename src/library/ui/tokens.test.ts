import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { contrast } from '../../pure/colours';
import icons from './icons/icons.json';
import { parseColour } from './read-colour';
import { colourTokens, wordsOn } from './tokens';

const apart = (one: string, other: string): number => contrast(parseColour(one) as any, parseColour(other) as any);

test.each([
  ['no settings', {}],
  ['warm paper', { mobile_color: '#0f3d4c', background: '#f6f3ee', 'button-green': '#1f7a5a' }],
  ['a pale main colour', { mobile_color: '#ffe14d', 'button-blue': '#8ad', 'button-blue-f': '#fff' }],
  ['a dark ground', { mobile_color: '#3b3b58', background: '#14141c', 'button-red': '#7a1010' }],
  ['a strong red', { mobile_color: 'darkred', background: 'crimson' }],
  ['glass on black', { background: 'black', 'button-green': '#fff2', 'button-green-f': '#ffffff80' }],
  ['grey on grey', { mobile_color: '#777', background: 'rgb(120, 120, 120)', 'social-head': '#808080' }],
])('everything can be read: %s', (_name, settings) => {
  const token = colourTokens(settings);
  const pairs = [
    ['ink', 'ground', 4.5],
    ['ink', 'surface', 4.5],
    ['soft', 'ground', 4.5],
    ['soft', 'surface', 4.5],
    ['edge', 'ground', 2.5],
    ...['main', 'bar', 'accent', 'go', 'calm', 'stop'].map((name) => [`on-${name}`, name, 4.5]),
    ...['main', 'go', 'calm', 'stop'].map((name) => [`${name}-word`, 'surface', 4.5]),
  ] as [string, string, number][];
  const unreadable = pairs.filter(([one, other, wanted]) => apart(token[`--${one}`], token[`--${other}`]) < wanted);
  expect(unreadable).toEqual([]);
});

test('a transparent ground is not taken for a black one', () => {
  expect(colourTokens({ background: 'rgba(0, 0, 0, 0)' })).toEqual(colourTokens({}));
});

test('words on a chosen ground keep the colour that can be read, and on glass any', () => {
  const { style } = document.documentElement;
  style.setProperty('--ink', '#0f3d4c');
  expect(['#fd0', '#123', 'rgba(255, 255, 255, 0.2)', undefined].map((ground) => wordsOn(ground, '--ink'))).toEqual([
    '#0f3d4c',
    '#ffffff',
    undefined,
    undefined,
  ]);
  style.removeProperty('--ink');
});

test('a line goes around what has the colour of the page', () => {
  const edges = (settings: object) =>
    ['surface', 'go', 'stop'].map((name) => colourTokens(settings)[`--${name}-edge`] !== 'transparent');
  expect(edges({ background: '#fff', 'button-green': 'transparent' })).toEqual([true, true, false]);
  expect(edges({ background: '#f6f3ee' })).toEqual([false, false, false]);
});

test('every variable that a style asks for is set somewhere', () => {
  const files = ['src', 'platform'].flatMap((folder) =>
    readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`),
  );
  const sources = files.filter((file) => /(?<!\.test)\.(css|ts|js)$/.test(file));
  const code = sources.map((file) => readFileSync(file, 'utf8')).join('\n');
  const found = (pattern: RegExp) => Array.from(code.matchAll(pattern), ([, name]) => name);
  const drawings = Object.keys(icons).map((name) => `--icon-${name}`);
  const set = new Set([...Object.keys(colourTokens({})), ...drawings, ...found(/(--[\w-]+)(?=:|': |', )/g)]);
  expect(found(/var\((--[\w-]+)\)/g).filter((name) => !set.has(name))).toEqual([]);
});
