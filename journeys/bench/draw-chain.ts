/*
 * Compares two forms that differ only in their dependencies, to show what a long chain of them
 * costs. Both are built here as plain data, handed to one page, and drawn there in alternation, so
 * that neither has the warmer page to itself.
 */
import type { Column, Columns } from '../../src/deferred/forms/definition';
import type { Bench } from './bench';
import { openApp } from './open-app';

/** Draws 200 fields, each of which depends on the one before, and the same without dependencies, several times in turn. */
export async function drawChain(bench: Bench): Promise<number> {
  const field: Column = { type: 'text', new: 1, defaultValue: 'yes' };
  const plain: Columns = {};
  const chain: Columns = {};
  for (let id = 0; id < 200; id++) {
    plain[`field${id}`] = field;
    // Field 3 gets `[{ field2: 'yes' }]`, which the default value of field 2 meets. The first has
    // nothing before it.
    chain[`field${id}`] = { ...field, dependency: id ? [{ [`field${id - 1}`]: 'yes' }] : '' };
  }
  const page = await openApp(bench);
  const ratio = await page.evaluate(
    ([plain, chain]) => {
      const draw = (columns: Columns): number => {
        const start = performance.now();
        const drawn = new vrel.form('', columns).container.appendTo(document.body);
        drawn[0].getBoundingClientRect();
        const time = performance.now() - start;
        // Removed after the clock has stopped, so that the next drawing doesn't share the document
        // with this one.
        drawn.remove();
        return time;
      };
      const times = [0, 0];
      for (let turn = 0; turn < 5; turn++) {
        times[0] += draw(plain);
        times[1] += draw(chain);
      }
      return times[1] / times[0];
    },
    [plain, chain],
  );
  await page.close();
  return ratio;
}
