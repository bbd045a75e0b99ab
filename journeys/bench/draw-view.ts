/*
 * Opens a designed view with a prepared reply of 200 rows, changes one field in it, and then takes
 * its markup apart for plain Vue: the rows on one side, the box and its style around them on the
 * other. The three steps share one page and depend on their order, as the change needs the drawn
 * rows, and the markup is taken only after the timing. Vue then draws on a second page.
 */
import type { Page } from 'playwright-core';
import { lostProperty } from '../../platform/demo/harbour-kitchen/tools/lost-property';
import type { Bench } from './bench';
import { openApp } from './open-app';
import { takeDrawn, timePlainVue } from './plain-vue';

declare let localCache: Record<string, any>;

const FRAME = 1000 / 60;
const [TABLE, NAME] = ['GC-M7V71Dfound', '_custom_module_7_name'];

/**
 * Opens the demo's list of lost property with 200 rows in one reply, and has plain Vue draw the same markup under the
 * same styles. Each has a fresh page, and draws for the first time. Only the wait for the reply isn't counted.
 */
export async function drawView(bench: Bench): Promise<number[]> {
  const page = await openApp(bench);
  // Copies of one row of the demo, each with its own id and name: row 100 is "Umbrella 100" until
  // `changeOneField` renames it.
  const rows = Array.from({ length: 200 }, (_row, index) => [
    index + 1,
    { ...lostProperty.rows?.[1], id: String(index + 1), [NAME]: `Umbrella ${index + 1}` },
  ]);
  const json = { id: TABLE, result: [Object.fromEntries(rows), lostProperty.record.cols] };
  // Must be in place before the view is opened, so that its request gets these rows and not the
  // platform's.
  await page.route('**/DataSources/Get*', (route) => route.fulfill({ json }));

  const app = await timeOpening(page);
  const [change, others] = await changeOneField(page);
  const around = await page.evaluate(() => {
    $('[data-id="found"]').children(':not([data-datasource-row])').remove();
    const copy = $('#box').clone();
    // The surroundings go without rows, since these are taken separately; `data-list` marks the
    // place where they belong.
    copy.find('[data-id="found"]').empty().attr('data-list', '');
    return $(`style[id="${copy.attr('data-gc-instance')}"]`)[0].outerHTML + copy[0].outerHTML;
  });
  const drawn = await takeDrawn(page, '[data-id="found"]');
  await page.close();

  const other = await openApp(bench);
  // The surroundings bring a `#box` of their own, so the empty one has to go.
  await other.evaluate(() => void $('#box').remove());
  const plain = await timePlainVue(other, { ...drawn, around });
  await other.close();
  // Both have a template to read.
  return [app / (plain.compile + plain.draw), change / FRAME, others];
}

function timeOpening(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const { helpers, views } = vrel.custom_modules;
    const box = $('#box').css('overflow', 'auto');
    // Either answer will do: what counts is that the login is settled before the clock starts.
    await new Promise((done) => vrel.firebase.auth.isLoggedIn(done as () => void, done as () => void));
    await new Promise((done) => helpers.getModuleData('7', '71', done));
    await new Promise((done) => setTimeout(done, 300));

    let answered = 0;
    const { open } = XMLHttpRequest.prototype;
    // Notes when the reply arrives, and passes the call on unchanged. It has to be set before the
    // view sends its request.
    XMLHttpRequest.prototype.open = function (this: XMLHttpRequest, ...given: any[]) {
      if (given[1].includes('DataSources')) this.addEventListener('load', () => (answered = performance.now()));
      open.apply(this, given as any);
    };
    const start = performance.now();
    views.init('7', '71', null, box);
    box[0].getBoundingClientRect();
    const framed = performance.now() - start;
    if (!box.find('[data-id="found"]').length) throw new Error('The view is not drawn at once.');
    // Adds the drawing before the request to the drawing after the reply: with 20 ms for the
    // frame, the reply at 500 and the last row at 540, the result is 60. Nothing is awaited since
    // `init`, so the reply can't arrive before the observer is there.
    return new Promise<number>((done) =>
      new MutationObserver((_changes, observer) => {
        if (box[0].querySelectorAll('[data-datasource-row]').length < 200) return;
        box[0].getBoundingClientRect();
        done(framed + performance.now() - answered);
        observer.disconnect();
      }).observe(box[0], { childList: true, subtree: true }),
    );
  });
}

function changeOneField(page: Page): Promise<number[]> {
  return page.evaluate(
    async ([table, name]) => {
      await new Promise((done) => setTimeout(done, 300));
      const [row] = $('[data-datasource-row][data-id="100"]');
      const changes: MutationRecord[] = [];
      const everything = { childList: true, subtree: true, attributes: true, characterData: true };
      new MutationObserver((seen) => changes.push(...seen)).observe($('#box')[0], everything);
      const start = performance.now();
      localCache[table][0][100][name] = 'Walking stick';
      // The redraw follows in microtasks, so a few turns are given to it before the layout is
      // forced.
      for (let turn = 0; turn < 5; turn++) await Promise.resolve();
      row.getBoundingClientRect();
      const time = performance.now() - start;
      if (!row.textContent?.includes('Walking stick')) throw new Error('The changed field does not show.');
      // `contains` is true for the row itself too, so 0 means that nothing outside it was touched.
      return [time, changes.filter(({ target }) => !row.contains(target)).length];
    },
    [TABLE, NAME],
  );
}
