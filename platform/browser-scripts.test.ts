import { expect, test } from 'vitest';
import { startJourney } from '../journeys/support/open-app';

test('the sales view lists an order and tells when it is finished with', async () => {
  const { page, origin } = await startJourney({ screen: 'desktop' });
  await page.goto(origin);
  await page.evaluate((groupId) => {
    const soup = { order_readable_name: 'Soup <b>', order_status: 'sent', save_menu_price: '9.5' };
    const cake = { order_readable_name: 'Lemon cake', order_status: 'deleted', save_menu_price: '6.8' };
    vrel.request = (target, fields: any, _method, success) => {
      if (target === 'Station/Orders/Get' && fields.sales_id === groupId)
        (success as (reply: object) => void)({ result: { orders: { 1: soup, 2: cake } } });
    };
    vrel.import({ namespace: '/kestoin/sales/adm' }, ['/require/mod.sales.js'], () =>
      (vrel as any).modules.sales.action.embed(groupId, 'A-1041', () => vrel.toast.new('Done', null, '', '', false)),
    );
  }, 5001);
  await page.getByText('Soup <b>').waitFor();
  await page.getByText('Order A-1041').waitFor();
  await page.getByRole('button', { name: 'Finish' }).click();
  await page.locator('.kesto-toaster', { hasText: 'Done' }).waitFor();
  expect(await page.getByText('Order A-1041').count()).toBe(0);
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
