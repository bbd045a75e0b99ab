import { expect, test } from 'vitest';
import { startJourney } from '../journeys/support/open-app';
import { openStation } from '../journeys/support/station';

test('an order is a sale at once, and the desk cancels or finishes it from there', async () => {
  const { page, servers, failures } = await openStation({ user: 'desk' });
  await page.locator('.station-head-btn[data-key="sales"]').click();
  const sale = (number: string) => page.locator('#zurich-1 .kesto-qable-row', { hasText: number }).first();
  const press = (name: string) =>
    page.locator('.vrelModal[aria-hidden="false"]').getByRole('button', { name }).first().click();
  await sale('A-1033').waitFor();
  await servers.post('__order', { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501] });
  await sale('A-1043').waitFor();
  await page.waitForTimeout(400); // until then a press is meant for the row that stood there

  for (const [number, way, line, answer, status] of [
    ['A-1043', 'Delete', 'Fish soup', 'Cancel order', 'Canceled'],
    ['A-1033', 'Finish', 'no longer kept', 'Finish', 'Finished'],
  ]) {
    await sale(number).getByRole('button', { name: 'Order' }).click();
    await press(way);
    await page
      .getByRole('dialog', { name: `Order ${number}` })
      .getByText(line)
      .waitFor();
    await press(answer);
    await page.locator('.kesto-order-lines').getByText(status).waitFor();
    await press('Close');
    await sale(number).getByText(status).waitFor();
  }
  expect((await servers.get('__notices')).body).toMatchObject([{ id_order_group: 5004, status: 'storno' }]);
  expect(failures).toEqual([]);
});

test('who has turned to the next sale acts on that one, however late the answers for the one before come', async () => {
  const { page, failures } = await openStation({ user: 'desk' });
  await page.locator('.station-head-btn[data-key="sales"]').click();
  const top = page.locator('.vrelModal[aria-hidden="false"]');
  const bill = (number: string) => page.getByRole('dialog', { name: `Order ${number}` });
  const finish = () => top.getByRole('button', { name: 'Finish' }).click();
  const open = async (number: string) => {
    const row = page.locator('#zurich-1 .kesto-qable-row', { hasText: number });
    await row.getByRole('button', { name: 'Order' }).click();
    await top.locator('.kesto-qable-row', { hasText: number }).waitFor();
  };
  const leave = async () => {
    await top.locator('.vrelModal-button-close').click();
    await page.waitForTimeout(500);
  };
  /** The next answer about a single order comes when the returned function is called. */
  const holdBack = async (path: string) => {
    let release = () => {};
    const held = new Promise<void>((go) => {
      release = go;
    });
    let isFirst = true;
    await page.route(`**/api/Station/${path}*`, async (route) => {
      const isHeld = isFirst && /(^|&)(sales_)?id=/.test(route.request().postData() ?? '');
      if (isHeld) isFirst = false;
      if (isHeld) await held;
      await route.continue();
    });
    return async () => {
      const answered = page.waitForResponse(`**/api/Station/${path}*`);
      release();
      await answered;
      await page.waitForTimeout(500);
    };
  };

  await open('A-1033');
  const answerLate = await holdBack('Orders/Get');
  await finish();
  await leave();
  await open('A-1036');
  await finish();
  await bill('A-1036').waitFor();
  await answerLate();
  expect(await bill('A-1033').count()).toBe(0);

  const settleLate = await holdBack('OrderGroups/Status/Set');
  await finish();
  await leave();
  await leave();
  await settleLate();
  await open('A-1030');
  expect(await top.locator('.kesto-qable-row').count()).toBe(1);
  expect(failures).toEqual([]);
});

test('a place is picked by its address', async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kesto-pdf-viewer?file=http://x`);
  await page.addScriptTag({ url: '/maps/api/js?key=x&libraries=places' });
  await page.evaluate(() => {
    const input = document.createElement('input');
    document.body.append(input);
    const picker = new (window as any).google.maps.places.Autocomplete(input, {});
    picker.addListener('place_changed', () => {
      const { name, geometry } = picker.getPlace();
      document.title = `${name} ${geometry.location.lat()}`;
    });
  });
  await page.locator('input').fill('bern');
  await page.getByText('Marktgasse 1').click();
  await expect.poll(() => page.title()).toBe('Marktgasse 1 46.948');
});
