import { expect, test } from 'vitest';

pics = { 1: 'https://cdn.example/default.png', 5: 'https:https://cdn.example/5.png', 6: '' };
docs = [
  { id: 7, title: 'Old', files: { en: 'old' } },
  { id: '7', title: 'Menu', files: { en: '//cdn.example/menu.pdf', fr: '' } },
  { id: 8, title: 'Empty', files: {} },
  { id: 10, title: 'Lista', files: { it: '/files/lista.pdf' } },
  { id: 9, title: 'Own', files: { de: '/files/menu.pdf', en: 'x' } },
];
languages.activeLang = 'de';
qk_startLang = 'fr';
qk_languages = 'fr,it';

test.each<[call: string, got: unknown, expected: unknown]>([
  ['a picture', picture.get('5'), 'https://cdn.example/5.png'],
  ['no id', picture.get(0), pics[1]],
  ['an unknown id', picture.get(44), pics[1]],
  ['an empty address', picture.get(6), pics[1]],
  ['a document in the only language that has it', picture.getDoc(7), 'http://cdn.example/menu.pdf'],
  ['a document of the app itself', picture.getDoc('9'), '/files/menu.pdf'],
  ['a document in a language that is only offered', picture.getDoc(10), '/files/lista.pdf'],
  ['a document without files', picture.getDoc(8), null],
  ['no document', picture.getDoc(''), null],
  ['the later of two records', picture.getDocValue(7, 'title'), 'Menu'],
  ['a field of no document', picture.getDocValue(44, 'title'), ''],
  ['a file name', picture.getDocFileName('Menu', 'https://cdn.example/a.b/menu.pdf?token=1.2'), 'Menu.pdf'],
])('%s', (_call, got, expected) => expect(got).toBe(expected));
