/*
 * Puts the same 1,000 rows through our table and through Tabulator, each on its own page, and
 * returns our times relative to theirs. `ourSteps` and `theirSteps` leave an object of the same
 * shape on the window of their page, and `timed` calls it there without knowing which table it
 * drives. Drawing must come before sorting, and our table is also timed for a changed cell and for
 * filling the rows out of view.
 */
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';
import type { Bench } from './bench';
import { openApp } from './open-app';

declare let localCache: Record<string, any>;
declare const Tabulator: any;

const FRAME = 1000 / 60;
/**
 * The place of a type is the number of its column: `c0` is the id, `c6` the amount that is sorted
 * by.
 */
const TYPES = ['id', 'datetime', 'date', 'text', 'text', 'select', 'cash', 'boolean', 'number', 'textarea'];
const NAMES = ['Ana Rossi', 'Barbara Ruiz', 'Jonas Vogt', 'Mia Hansen', 'Mira Keller', 'Tom Berg', 'Eva Lind'];

const ROWS = Array.from({ length: 1000 }, (_row, index) => {
  const [id, moment] = [index + 1, 1768473000 - index * 5400];
  // 7919 shares no factor with 100,000, so no two rows have the same amount and only one can stand
  // first after sorting. Row 1 has 0, row 2 has 79.19.
  const amount = ((index * 7919) % 100_000) / 100;
  const values = [id, moment, moment, NAMES[index % 7], `B-${id}`, index % 3, amount, index % 2, index % 9, 'No nuts'];
  return Object.fromEntries(values.map((value, place) => [`c${place}`, value]));
});

/** What a page does to its table. Each step's time ends with the frame that shows it. */
interface Steps {
  draw(): unknown;
  sort(): unknown;
  /** The number of the row that stands first on the screen. */
  first(): string | undefined;
}
/**
 * Set on the page's window by `ourSteps` or `theirSteps`; in Node it doesn't exist.
 */
declare let steps: Steps;

/**
 * Draws and sorts 1,000 rows of 10 columns in a box 600 px high, and the same by `tabulator-tables`, which shows the
 * values unformatted. Both draw what is in view first; ours has all its cells by the time that it is sorted.
 */
export async function drawTable(bench: Bench): Promise<number[]> {
  const page = await openApp(bench);
  // Playwright sends the function as text, so it can use only its argument and the page's globals,
  // not `ROWS` or `TYPES`.
  await page.evaluate(ourSteps, { rows: ROWS, types: TYPES });
  const draw = await timed(page, 'draw', '1');
  const start = Date.now();
  // Rows out of view are empty at first. Waiting here also keeps their filling out of the time for
  // sorting.
  await page.waitForFunction(() => !document.querySelector('.kesto-qable-row:empty'));
  const rest = (Date.now() - start) / 1000;
  const sort = await timed(page, 'sort', dearest());
  const change = await page.evaluate(async () => {
    const row = $('.kesto-qable-row').first();
    const start = performance.now();
    // The table has been sorted by now, so the id is read from the row instead of being taken as
    // 1.
    localCache.bench[0][row.data('id')].c3 = 'Somebody else';
    for (let turn = 0; turn < 5; turn++) await Promise.resolve();
    row.height();
    if (!row.text().includes('Somebody else')) throw new Error('The changed cell does not show.');
    return performance.now() - start;
  });
  await page.close();

  const other = await openApp(bench);
  // Looks the package up from the directory the command is run in; the slash at the end marks it
  // as a directory.
  const { resolve } = createRequire(`${process.cwd()}/`);
  await other.addStyleTag({ path: resolve('tabulator-tables/dist/css/tabulator.min.css') });
  await other.addScriptTag({ path: resolve('tabulator-tables/dist/js/tabulator.min.js') });
  await other.evaluate(theirSteps, ROWS);
  const theirs = [await timed(other, 'draw', '1'), await timed(other, 'sort', dearest())];
  await other.close();
  return [draw / theirs[0], sort / theirs[1], change / FRAME, rest];
}

/**
 * Sorts a copy, as `sort` would change the order of `ROWS` for the steps to come. It gives text,
 * because it is compared with the text of a cell.
 */
const dearest = (): string => String([...ROWS].sort((a, b) => Number(b.c6) - Number(a.c6))[0].c0);

function ourSteps({ rows, types }: { rows: Record<string, unknown>[]; types: string[] }): void {
  const values = { 0: 'New', 1: 'Finished', 2: 'Canceled' };
  const structure = Object.fromEntries(
    types.map((type, place) => [`c${place}`, { type, label: type, qable: 1, values }]),
  );
  // The rows by their id, then the columns: the change of one cell writes to this same object.
  localCache.bench = [Object.fromEntries(rows.map((row) => [row.c0, row])), structure];
  const look = { height: 600, 'overflow-y': false, shrink: true };
  const table = new vrel.qable.init($('#box'), '', '', '', '', '', '', '', '', look);
  table.container.css('overflow-y', 'auto');
  table.ORM = 'bench';
  const steps: Steps = {
    draw() {
      table.createHeader(structure);
      table.put(localCache.bench[0]);
    },
    sort: () => Object.assign(table, { sort_by: 'c6', sort_type: 'DESC' }).sort(),
    first: () => $('.kesto-qable-row [data-key="c0"]')[0]?.textContent,
  };
  Object.assign(window, { steps });
}

function theirSteps(rows: Record<string, unknown>[]): void {
  const columns = Object.keys(rows[0]).map((field) => ({ field, title: field, width: 120 }));
  let table: any;
  const steps: Steps = {
    draw() {
      table = new Tabulator('#box', { height: 600, data: rows, columns });
      // Tabulator goes on building after its constructor returns, so drawing ends with its event.
      return new Promise((done) => table.on('tableBuilt', done));
    },
    sort: () => table.setSort('c6', 'desc'),
    first: () => $('.tabulator-row [tabulator-field="c0"]')[0]?.textContent,
  };
  Object.assign(window, { steps });
}

/** The step begins with a frame, so that no waiting for the next one is counted. */
function timed(page: Page, step: 'draw' | 'sort', first: string): Promise<number> {
  return page.evaluate(
    async ([name, expected]) => {
      await new Promise((done) => setTimeout(done, 300));
      await new Promise(requestAnimationFrame);
      const start = performance.now();
      await steps[name as 'draw']();
      // Lets work that the step left to promises finish before the layout is forced.
      await new Promise((done) => setTimeout(done));
      document.body.getBoundingClientRect();
      const time = performance.now() - start;
      // Proves that the step did its work: row 1 stands first after drawing, the dearest after
      // sorting.
      if (steps.first() !== expected) throw new Error(`After "${name}" row ${steps.first()} stands first.`);
      return time;
    },
    [step, first],
  );
}
