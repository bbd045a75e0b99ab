import type { Column } from '../../src/deferred/forms/definition';
import type { Bench } from './bench';
import { timePlainVue } from './plain-vue';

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
  'code#': { type: 'hidden', defaultValue: 'A1' },
};

/** Draws a form of 200 fields, and the same markup by plain Vue. */
export async function drawForm({ browser, origin }: Bench): Promise<number> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } });
  await page.goto(origin, { waitUntil: 'networkidle' });
  await page.waitForFunction('window.$DEFERRED?.deferred && vrel.form && document.body.offsetHeight >= 0');
  const size = Object.keys(MIX).length;
  const columns = Array.from({ length: Math.round(200 / size) }, (_mix, index) =>
    Object.entries<Column>(JSON.parse(JSON.stringify(MIX).replaceAll('#', String(index)))),
  )
    .flat()
    .map(([key, column]) => [key, { ...column, new: 1, label: JSON.stringify({ en: key, de: key }) }]);

  const app = await page.evaluate((cols) => {
    const start = performance.now();
    new vrel.form('', cols).container.appendTo(document.body)[0].getBoundingClientRect();
    return performance.now() - start;
  }, Object.fromEntries(columns));
  const plain = await timePlainVue(page, '.vrel-form-main-container', size);
  await page.close();
  return app / plain;
}
