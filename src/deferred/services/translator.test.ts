import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { safeMarkup } from '../../library/core/safe-markup';

beforeEach(() => {
  languages.activeLang = 'de';
});

/** A designed text whose mark asks for German. */
function block(texts: Record<string, string>) {
  const mark = '<p><b><kesto-translator data-source="en" data-target="de"></kesto-translator></b></p>';
  const text = $('<kesto-htmlgen-ele>').attr('data-locale', JSON.stringify(texts));
  return $('<div>').append(text, mark).appendTo(document.body);
}
const shown = (element: JQuery) => element.children('kesto-htmlgen-ele').html();

test('blocks without a text in the active language are translated in one request', async () => {
  const calls = fakeServers(({ fields }) => {
    const [id, other] = Object.keys(JSON.parse(fields.q));
    const translatedText = '<b title=\\"x\\" onclick=\\"x()\\">Straße</b>';
    return [200, { result: { [id]: { data: { translations: [{ translatedText }] } }, [other]: { error: 1 } } }];
  });
  const [known, picture, first, second] = [
    block({ en: 'Soup', de: 'Suppe' }),
    block({ en: '<figure><figcaption>Soup</figcaption></figure>&nbsp;' }),
    block({ en: '<b>Street</b>' }),
    block({ en: 'Salad' }),
  ];
  vrel.helpers.htmlGenerator.translator(document.body);
  expect(calls).toHaveLength(1);
  const [{ url, fields }] = calls;
  expect([url.split('/api/')[1], fields.source, fields.target]).toEqual(['HtmlGenerator/BulkTranslator', 'en', 'de']);
  expect(Object.values(JSON.parse(fields.q))).toEqual(['<b>Street</b>', 'Salad']);
  expect([shown(known), shown(first), first.hasClass('is-translating')]).toEqual(['', '<b>Street</b>', true]);
  expect(picture.find('kesto-translator')).toHaveLength(0);

  await expect.poll(() => [shown(first), shown(second)]).toEqual(['<b title="x">Strasse</b>', 'Salad']);
  expect($('.is-translating')).toHaveLength(0);
});

test('nothing is asked for readers of another language', () => {
  const calls = fakeServers();
  document.body.replaceChildren();
  languages.activeLang = 'fr';
  block({ en: 'Soup' });
  vrel.helpers.htmlGenerator.translator($(document.body));
  expect(calls).toEqual([]);
});

const SHEET = '<style>p { color: red }</style>';

test.each<[markup: string, expected?: string, kind?: 'document' | 'rich' | 'words']>([
  ['<img src="x" onerror="x()">', '<img src="x">'],
  ['<a href="javascript:x()" target="_blank">a</a>', '<a target="_blank">a</a>'],
  ['<kesto-label data-label="a" style="color: red">a</kesto-label>', undefined],
  [`${SHEET}<p class="a">a</p>`, undefined, 'document'],
  [`${SHEET}<p style="position: fixed; color: red">a</p>`, '<p style="color: red;">a</p>'],
  [
    `${SHEET}<p style="color: red" id="a"><a href="/a"><b>a</b></a><img src="/a.png"><br></p>`,
    '<p><b>a</b><br></p>',
    'words',
  ],
  [
    '<p class="a" id="a" data-link="/a" style="position: fixed; color: red"><a href="/a">a</a><input><button>b</button></p>',
    '<p style="color: red;"><a href="/a" target="_blank" rel="noopener">a</a>b</p>',
    'rich',
  ],
  [
    '<h2 align="center">a</h2><table border="1"><tbody><tr><td colspan="2"><img src="/a.png" width="9"></td></tr></tbody></table>',
    undefined,
    'rich',
  ],
  ['<section>a</section><details><summary>b</summary>c</details>', '<section>a</section><summary>b</summary>c', 'rich'],
  ['<iframe src="https://www.youtube.com/embed/a"></iframe>', undefined],
  ['<iframe src="https://example.com/"></iframe>a', 'a'],
  ['<form action="https://example.com/"><button>a</button></form>', '<button>a</button>'],
  ['<p v-on:click="x()" @click="x()" :html="x">a</p>', '<p>a</p>'],
])('markup from outside: %s', (markup, expected = markup, kind = undefined) => {
  expect(safeMarkup(markup, kind)).toBe(expected);
});
