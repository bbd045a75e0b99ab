import type { Bench } from './bench';
import { openApp } from './open-app';

/** Milliseconds from a key in a search of the device's rows until the frame with its hits has been painted. */
export async function searchRows(bench: Bench): Promise<number> {
  const page = await openApp(bench);
  const time = await page.evaluate(async () => {
    const rows = Array.from({ length: 3000 }, (_row, id) => ({
      name: `${id % 10 ? 'Jon' : 'Mira'} Keller ${id}`,
      email: `guest${id}@example.com`,
    }));
    localCache.people = { ...rows };
    const shown = ['name', 'email'];
    const column = { type: 'frontend_search', search: 'people', search_columns: shown, search_show_columns: shown };
    const form = new vrel.form('', { person: { ...column, new: 1 } });
    form.show();
    const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    await painted();

    const start = performance.now();
    form.container.find('input').val('mir').trigger('keyup');
    await painted();
    if (form.container.find('.search-result-row').length !== 300) throw new Error('Some hits were left out.');
    return performance.now() - start;
  });
  await page.close();
  return time;
}
