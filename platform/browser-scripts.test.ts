import { expect, test } from 'vitest';
import { startJourney } from '../journeys/support/open-app';
import { openStation } from '../journeys/support/station';

test('an order is a sale at once, and the desk cancels or finishes it from there', async () => {
  const { page, servers, failures } = await openStation({ user: 'desk' });
  await page.locator('.station-head-btn[data-key="sales"]').click();
  const sale = (number: string) => page.locator('#zurich-1 .kesto-qable-row', { hasText: number }).first();
  const press = (name: string) =>
    page.locator('.vrelModal[aria-hidden="false"]').getByRole('button', { name }).first().click();
  await sale('B-4').waitFor();
  await servers.post('__order', { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501] });

  for (const [number, way, line, answer, status] of [
    ['A-1043', 'Delete', 'Fish soup', 'Cancel order', 'Canceled'],
    ['B-4', 'Finish', 'no longer kept', 'Finish', 'Finished'],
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
