/*
 * Starts the platform and one Chromium, runs the chosen measures one after another, and prints the
 * median of each figure beside its aim. A measure gets the shared `bench`, and returns one array
 * of numbers per run; the place of a number in it decides under which name it is printed. The aims
 * are only printed, so a figure above its aim doesn't end the run. The measures import nothing but
 * the type `Bench` from here, which leaves no circle of imports at run time.
 */
import { type Browser, chromium } from 'playwright-core';
import { findChromium } from '../../build/install.js';
import { startPlatform } from '../../platform/platform';
import { busyStation } from './busy-station';
import { drawArticles } from './draw-articles';
import { drawChain } from './draw-chain';
import { drawForm } from './draw-form';
import { drawTable } from './draw-table';
import { drawView } from './draw-view';
import { firstDish, LINKS } from './first-dish';
import { openBasket } from './open-basket';
import { searchRows } from './search-rows';

/**
 * Odd, so that the median is a value that was really measured.
 */
const RUNS = 5;

export interface Bench {
  browser: Browser;
  origin: string;
}

/** What one run measures, and for each of its figures what it is and what it should stay below. */
type Measure = [run: (bench: Bench) => Promise<number[]>, ...figures: [name: string, most?: number][]];

/**
 * The keys are the words for the command line. The names must stand in the order of the numbers
 * returned; where `Object.values` makes the array, that is the order of the keys in the object
 * returned.
 */
const MEASURES: Record<string, Measure> = {
  table: [
    (bench) => firstDish(bench, LINKS.table),
    ['Seconds to the first dish on a slow phone, by the code on a table', 2.3],
    ['  at a later visit', 1.05],
    ['  for a static page that shows the same'],
  ],
  start: [
    (bench) => firstDish(bench, LINKS.start),
    ["Seconds to the first screen on a slow phone, by the app's address", 2.5],
    ['  at a later visit', 1.1],
    ['  for a static page that shows the same'],
  ],
  articles: [
    async (bench) => Object.values(await drawArticles(bench)),
    ['500 articles drawn, against the same markup drawn by plain Vue', 1.5],
    ['One price changed among them, in frames', 1],
  ],
  basket: [
    async (bench) => Object.values(await openBasket(bench)),
    ['A basket of 100 lines opened, against the same lines drawn by plain Vue', 1.3],
    ['One more article on a line, in frames', 1],
    ['  changes to the other lines'],
  ],
  form: [
    async (bench) => [await drawForm(bench)],
    ['A form of 200 fields drawn, against the same markup drawn by plain Vue', 1.5],
  ],
  chain: [
    async (bench) => [await drawChain(bench)],
    ['A form of 200 fields drawn, each depending on the one before, against the same without dependencies', 2],
  ],
  search: [async (bench) => [await searchRows(bench)], ['Ms from a key to a list of 300 hits among 3,000 rows', 100]],
  rows: [
    drawTable,
    ['A table of 1,000 rows drawn, against tabulator-tables', 1],
    ['  sorted', 1],
    ['One cell changed among them, in frames', 1],
    ['Seconds until the rows out of view have their cells too'],
  ],
  view: [
    drawView,
    ['A designed view of 200 rows opened, against the same markup drawn by plain Vue', 1.3],
    ['One field changed among them, in frames', 1],
    ['  changes outside its row'],
  ],
  station: [
    busyStation,
    ['Longest frame in ms while a new order joins 1,000 open ones', 50],
    ['  while one of them changes its status', 50],
    ['  while the oldest one leaves', 50],
    ['Seconds from an order to its card among them', 1],
  ],
};

const platform = await startPlatform();
const browser = await chromium.launch({ executablePath: findChromium() });
const bench = { browser, origin: `http://demo.localhost:${platform.port}` };
/**
 * With `table rows` only these two run, with no words all of them. A word that is no key selects
 * nothing.
 */
const chosen = process.argv.slice(2);
for (const [word, [run, ...figures]] of Object.entries(MEASURES)) {
  if (chosen.length && !chosen.includes(word)) continue;
  const runs: number[][] = [];
  while (runs.length < RUNS) runs.push(await run(bench));
  for (const [place, [name, most]] of figures.entries())
    console.log(`${median(runs.map((run) => run[place])).toFixed(2)}  ${name}${most ? ` (aim: ${most})` : ''}`);
}
await browser.close();
await platform.stop();

/**
 * Sorts the array it is given in place, which is fine for the fresh one from `map`. Of 3, 1, 9, 2
 * and 4 it takes place 2 of the sorted ones, which is 3, so that the 9 has no effect.
 */
function median(numbers: number[]): number {
  return numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)];
}
