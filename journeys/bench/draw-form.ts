/*
 * Builds one large form out of a mix of field types, times how the app draws it, and has plain Vue
 * draw the resulting markup on a second page. The columns are made in Node and handed to the page
 * as data. The app has to draw first, because its markup is what Vue is given; the result is the
 * app's time divided by Vue's.
 */
import type { Column } from '../../src/deferred/forms/definition';
import type { Bench } from './bench';
import { openApp } from './open-app';
import { takeDrawn, timePlainVue } from './plain-vue';

/** What a form of a business is made of; each new type belongs here. "#" stands for the number of the repetition. */
const MIX: Record<string, Column> = {
  'name#': { type: 'text', required: 1, maxlength: 60, defaultValue: 'Mira Keller' },
  'email#': { type: 'text', validate: 'email', input_icon: 'ion-email', helper: 'We only write about the booking.' },
  'again#': { type: 'boolean', defaultValue: '1' },
  'why#': { type: 'text', dependency: '[{"again#":1}]', helper: 'In a few words.', show_helper: 1 },
  'visit#': { type: 'datetime', defaultValue: 'NOW', return_UTC_timestamp: true },
  'dish#': { type: 'text', multilanguage: 1, counter: 40, defaultValue: '{"en":"Fish soup","de":"Fischsuppe"}' },
  'price#': { type: 'number', minValue: 10, defaultValue: '12.50' },
  'pieces#': { type: 'bigNumber', maxVal: 12 },
  'secret#': { type: 'password' },
  'note#': { type: 'textarea', defaultValue: 'The soup was lovely,<br>the wait was long.' },
  'born#': { type: 'birthday', min_age: 18 },
  'occasion#': { type: 'select', values: ['Lunch', 'Dinner', 'Birthday', 'Wedding'], allowEmpty: 1, defaultValue: '2' },
  'offer#': { type: 'localCache', localCache: 'offers', localCache_out: 'cart_name', localCache_localize: 1 },
  'stars#': { type: 'iconrating', defaultValue: '4' },
  'address#': { type: 'json', name: 'address#', jsonData: { 'city#': { type: 'text', label: 'City', new: 1 } } },
  'street#': { type: 'address', address_put_city: 'city#', defaultValue: 'Seeweg 4' },
  'files#': { type: 'upload', multiple: 1 },
  'consent#': { type: 'signature' },
  'speaks#': { type: 'list', values: { en: 'English', de: 'German', fr: 'French' }, defaultValue: 'en' },
  'colour#': { type: 'color', allow_no_color: 1, defaultValue: 'teal' },
  'photo#': { type: 'croppie' },
  'cover#': { type: 'gallery' },
  'seat#': { type: 'grid', values: { in: { name: 'Inside', icon: 'ion-home' }, out: { name: 'Terrace', text: 'T' } } },
  'rules#': { type: 'rows', values: { a: { data: { 'from#': { type: 'text' } } } }, defaultValue: '[{"from#":"2"}]' },
  'kids#': { type: 'values', values: { 'kid#': { type: 'text', new: 1 } }, defaultValue: '[{"kid#":"Jon"}]' },
  'guest#': { type: 'join', join_to: 'guests', join_output: ['name', 'email'] },
  'dishes#': { type: 'frontend_search', search: 'articles', search_columns: ['article_type'] },
  'find#': { type: 'backend_search' },
  'hint#': { type: 'output_text', value: 'The terrace opens at <b>noon</b>.' },
  'kind#': { type: 'typeSelector', types: { table: { label: 'A table' } }, defaultValue: 'table' },
  'code#': { type: 'hidden', defaultValue: 'A1' },
};

/**
 * Draws a form of 200 fields, and the same markup by plain Vue. Each gets a page of its own, since whoever came second
 * would find fonts and styles ready. Vue's reading of its template isn't counted: a build could do that for it.
 */
export async function drawForm(bench: Bench): Promise<number> {
  // The mix is only repeated as a whole: 31 types go 6.45 times into 200, which rounds to 6
  // repetitions and 186 fields. A new type changes both numbers.
  const size = Object.keys(MIX).length;
  // Replacing within the JSON text reaches the references inside the values as well as the keys:
  // in repetition 2, `why2` depends on `again2`, and `street2` fills `city2`. The mix must
  // therefore stay plain data, and any "#" in a text would become a number too.
  const columns = Array.from({ length: Math.round(200 / size) }, (_mix, index) =>
    Object.entries<Column>(JSON.parse(JSON.stringify(MIX).replaceAll('#', String(index)))),
  )
    .flat()
    .map(([key, column]) => [key, { ...column, new: 1, label: JSON.stringify({ en: key, de: key }) }]);

  const page = await openApp(bench);
  const app = await page.evaluate((cols) => {
    const start = performance.now();
    const [form] = new vrel.form('', cols).container.appendTo(document.body);
    // Asking for the size forces the layout, which belongs to the time of drawing.
    form.getBoundingClientRect();
    const time = performance.now() - start;
    // A form that skips fields would look faster than it is, so a child is expected for each
    // column.
    if (form.children.length !== Object.keys(cols).length) throw new Error('Some fields were left out.');
    return time;
  }, Object.fromEntries(columns));
  // The markup is kept in Node, so it outlives the page that is closed next.
  const drawn = await takeDrawn(page, '.vrel-form-main-container', size);
  await page.close();

  const other = await openApp(bench);
  const plain = await timePlainVue(other, drawn);
  await other.close();
  return app / plain.draw;
}
