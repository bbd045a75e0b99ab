import { beforeEach, expect, test } from 'vitest';
import own from '../library/texts/own.json';
import { inLanguage } from '../pure/in-language';
import { labelHtml } from '../pure/label-html';

beforeEach(() => {
  vrel.localizations = {
    en: { yes: 'Yes', later: 'Later', price: 'window.currency or window.currency', hello: 'Hello <b>%name%</b>' },
    de: { yes: 'Ja', later: '', best: 'window.$bestCurrency = window.$bestCurrency' },
  };
  languages.activeLang = 'de';
});

test('a text comes in the active language, else in English, else the key stands for itself', () => {
  expect(['yes', 'price', 'Soup', 'constructor', 5].map((key) => label(key))).toEqual([
    'Ja',
    ' or window.currency',
    'Soup',
    'constructor',
    5,
  ]);
  expect(label('later')).toBe('');
  expect(label('yes', 'en')).toBe('Yes');
  expect(label('yes', 'sv')).toBe('Yes');
});

test('keys that the catalogue lacks have words too, until a dictionary brings others', () => {
  expect(label('saving', 'all')).toEqual({ en: 'Saving...', de: 'Wird gespeichert...' });
  vrel.ownTexts.sv = inLanguage(own, 'sv');
  expect(label('saving', 'sv')).toBe('Saving...');
  vrel.localizations.en.saving = 'One moment';
  expect(label('saving')).toBe('One moment');
});

test('all languages at once', () => {
  expect(label('yes', 'all')).toEqual({ en: 'Yes', de: 'Ja' });
  expect(label('later', 'all')).toEqual({ en: 'Later', de: '' });
});

test('tokens are filled in with the values as they are', () => {
  qk_currency = null as any; // some records say so of none
  expect(label('price')).toBe(' or window.currency');
  qk_currency = '$&';
  expect(label('price')).toBe('$& or window.currency');
  expect(label('best')).toBe('window.$bestCurrency = window.$bestCurrency');
  globalThis.$bestCurrency = 'chf';
  expect(label('best')).toBe('CHF = CHF');
  expect(label('hello', '', false, { '%name%': '$1' })).toBe('Hello <b>$1</b>');
});

test('wrapped texts follow the language, and a key that is no key never becomes markup', () => {
  const foreign = '"><img src=x> window.location.host';
  expect(label('yes', null, 2)).toBe('Ja');
  document.body.innerHTML = label('yes', null, 1) + label(foreign, null, '1') + label('hello', null, true);
  const shown = () => [...document.querySelectorAll('kesto-label')].map((element) => element.textContent);
  const words = '"><img src=x> demo.localhost:8100';
  expect(shown()).toEqual(['Ja', words, 'Hello %name%']);
  languages.activeLang = 'en';
  vrel.react.labels();
  expect(shown()).toEqual(['Yes', words, 'Hello %name%']);
  expect(document.querySelectorAll('img')).toHaveLength(0);
  expect(document.querySelectorAll('b')).toHaveLength(1);
  expect(labelHtml('hello', { '%name%': '<i>' })).toBe('Hello <b>&lt;i&gt;</b>');
});

test('marked elements of static markup are translated where their words belong', () => {
  const root = $('<form><input type="submit"><input type="text"><p></p></form>');
  root.children().addClass('label_this').attr('text', 'yes');
  expect(label_this(root)).toBe(root);
  expect([root.find(':submit').val(), root.find(':text').attr('placeholder'), root.text()]).toEqual(['Ja', 'Ja', 'Ja']);
});
