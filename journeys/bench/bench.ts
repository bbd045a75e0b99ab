import { type Browser, chromium } from 'playwright-core';
import { findChromium } from '../../build/install.js';
import { startPlatform } from '../../platform/platform';
import { drawArticles } from './draw-articles';
import { firstDish } from './first-dish';

const RUNS = 7;

export interface Bench {
  browser: Browser;
  origin: string;
}

/** What is measured, and what it should stay below. */
const MEASURES: [name: string, most: number, measure: (bench: Bench) => Promise<number>][] = [
  ['First dish on screen, against a static page with the same files', 2, firstDish],
  [
    '500 articles drawn, against the same markup drawn by plain Vue',
    1.5,
    async (bench) => (await drawArticles(bench)).all,
  ],
  ['One price changed among them, in frames', 1, async (bench) => (await drawArticles(bench)).one],
];

const platform = await startPlatform();
const browser = await chromium.launch({ executablePath: findChromium() });
const bench = { browser, origin: `http://demo.localhost:${platform.port}` };
for (const [name, most, measure] of MEASURES) {
  const ratios: number[] = [];
  for (let run = 0; run < RUNS; run++) ratios.push(await measure(bench));
  console.log(`${median(ratios).toFixed(2)}  ${name} (aim: ${most})`);
}
await browser.close();
await platform.stop();

function median(numbers: number[]): number {
  return numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)];
}
