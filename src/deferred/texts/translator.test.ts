import { beforeEach, expect, test, vi } from 'vitest';
import { safeMarkup } from '../../library/core/safe-markup';

const ask = vi.fn();

beforeEach(() => {
  vi.clearAllMocks();
  Object.assign(vrel, { ask });
  languages.activeLang = 'de';
});

/** A designed text whose mark asks for German. */
function block(texts: Record<string, string>) {
  const mark = '<p><b><kesto-translator data-source="en" data-target="de"></kesto-translator></b></p>';
  const text = $('<kesto-htmlgen-ele>').attr('data-locale', JSON.stringify(texts));
  return $('<div>').append(text, mark).appendTo(document.body);
}
const shown = (element: JQuery) => element.children('kesto-htmlgen-ele').html();

test('blocks without a text in the active language are translated in one request', () => {
  const [known, picture, first, second] = [
    block({ en: 'Soup', de: 'Suppe' }),
    block({ en: '<figure><figcaption>Soup</figcaption></figure>&nbsp;' }),
    block({ en: '<b>Street</b>' }),
    block({ en: 'Salad' }),
  ];
  vrel.helpers.htmlGenerator.translator(document.body);
  expect(ask).toHaveBeenCalledTimes(1);
  const [{ target, fields, answered }] = ask.mock.calls[0];
  expect([target, fields.source, fields.target]).toEqual(['HtmlGenerator/BulkTranslator', 'en', 'de']);
  const pending = JSON.parse(fields.q);
  expect(Object.values(pending)).toEqual(['<b>Street</b>', 'Salad']);
  expect([shown(known), shown(first), first.hasClass('is-translating')]).toEqual(['', '<b>Street</b>', true]);
  expect(picture.find('kesto-translator')).toHaveLength(0);

  const [id, other] = Object.keys(pending);
  const translatedText = '<b title=\\"x\\" onclick=\\"x()\\">Straße</b>';
  answered({ result: { [id]: { data: { translations: [{ translatedText }] } }, [other]: { error: 1 } } });
  expect([shown(first), shown(second)]).toEqual(['<b title="x">Strasse</b>', 'Salad']);
  expect($('.is-translating')).toHaveLength(0);
});

test('nothing is asked for readers of another language', () => {
  document.body.replaceChildren();
  languages.activeLang = 'fr';
  block({ en: 'Soup' });
  vrel.helpers.htmlGenerator.translator($(document.body));
  expect(ask).not.toHaveBeenCalled();
});

test.each([
  ['<img src="x" onerror="x()">', '<img src="x">'],
  ['<a href="javascript:x()" target="_blank">a</a>', '<a target="_blank">a</a>'],
  ['<kesto-label data-label="a" style="color: red">a</kesto-label>', undefined],
  ['<style>p { color: red }</style><p class="a">a</p>', undefined],
  ['<iframe src="https://www.youtube.com/embed/a"></iframe>', undefined],
  ['<iframe src="https://example.com/"></iframe>a', 'a'],
  ['<form action="https://example.com/"><button>a</button></form>', '<button>a</button>'],
  ['<p v-on:click="x()" @click="x()" :html="x">a</p>', '<p>a</p>'],
])('markup from outside: %s', (markup, expected = markup) => {
  expect(safeMarkup(markup)).toBe(expected);
});
