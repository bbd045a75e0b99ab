import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { barriersOn } from './support/barriers';
import { MIRA } from './support/customers';
import { skipSlides, visitApp } from './support/guest';
import { keyboardOf } from './support/keyboard';
import { openStation, stationRuns } from './support/station';

/** Goes from screen to screen by the keyboard alone, and gathers what would keep somebody out. */
async function walk(...options: Parameters<typeof visitApp>) {
  const { page, failures } = await visitApp(...options);
  return {
    page,
    found: failures,
    ...keyboardOf(page),
    /** The screen has come when it shows these words. */
    async see(words: string): Promise<void> {
      await page.getByText(words).filter({ visible: true }).first().waitFor();
      for (const barrier of await barriersOn(page)) failures.push(`${words}: ${barrier}`);
    },
  };
}

test('a guest orders by the keyboard alone, and no screen keeps anybody out', async () => {
  const { page, found, press, fill, see } = await walk({ before: skipSlides, isCalm: true });
  await see('Restaurant');
  await press('Menu');
  await see('Change language');
  await press('Close');

  await press('Restaurant');
  await see('Mains');
  await press('Mains');
  await see('Harbour burger');
  await press('Add Harbour burger');
  await see('Add a comment');
  await press('Add to tray');
  await press('Tray');
  await see('Total amount');
  await press('Order');
  await see('Enter table number');
  await press('Enter table number');
  await see('You’ll find the number on your table.');
  await page.keyboard.type('12');
  await page.keyboard.press('Enter');
  await see('Pay at the table');
  await press('Continue Pay now by card');
  await see('Name on card');
  await press('Close');
  await press('Continue Pay at the table');
  await see('Thank you!');
  await press('Close');

  await press('Orders');
  await see('Pending');
  await press('Close');
  await press('Profile');
  await see('Forgot your password?');
  await fill('Your email address', MIRA.email);
  await fill('Password', MIRA.password);
  await page.keyboard.press('Enter');
  await see('Settings & Privacy');
  await press('Close');

  await press('Home');
  await see('Room service');
  await press('Experiences');
  await see('On the water');
  await press('Spa');
  await see('Treatment guide');
  await press('Lost property');
  await fill('What have you lost?', 'red sc');
  await see('Red scarf');
  await press('That’s mine: Red scarf');
  await see('Are you sure?');
  expect(found).toEqual([]);
}, 90_000);

test('staff answer an order, add a task and filter a table by the keyboard alone', async () => {
  const { page, found, fill: logIn, see } = await walk({ path: '/?station', screen: 'desktop', isCalm: true });
  await see('Sign In');
  await logIn('Name', 'kitchen');
  await logIn('Password', 'kitchen-demo');
  await page.keyboard.press('Enter');
  await stationRuns(page);
  // The first poll comes some seconds later. Once an order was answered, it would draw the tasks anew below their dialog.
  await page.waitForFunction(() => vrel.storage.get('clientVersion'));
  const { press, fill } = keyboardOf(page);
  await see('A-1041');

  await press('Pending A-1041');
  await see('Order A-1041');
  await press('Pending: Fish soup');
  await see('Click to cancel the order.');
  await press('Running');
  await see('Inform user');
  await press('Running');
  await page.getByRole('button', { name: 'Running: Fish soup' }).waitFor();
  await press('Finish');
  await page.getByRole('button', { name: 'Finished: Fish soup' }).waitFor();
  await press('Close');

  await press('Settings');
  await see('Reload the platform');
  await press('Close');
  await press('Tasks');
  await press('New task');
  await see('Due');
  await fill('Title', 'Call the plumber');
  await press('Create');
  await see('Call the plumber');
  await press('Edit: Call the plumber');
  await see('Due');
  await press('Close');

  await press('Sales');
  await see('Invoice date');
  await press('Guest');
  await see('mira.keller@example.com');
  await press('Choose');
  await see('Reset filters');
  expect(found).toEqual([]);
}, 90_000);

test('what has the focus comes out from behind the bars: those of the guests, and those of a table at a desk and on a phone', async () => {
  const { page: guest } = await visitApp({ before: skipSlides, isCalm: true });
  await guest.getByText('Restaurant').filter({ visible: true }).first().click();
  await guest.getByText('Something cold').waitFor();
  const { page: staff } = await openStation({ user: 'desk' });
  await staff.getByRole('button', { name: 'Sales' }).click();
  await staff.getByText('A-1023').waitFor();

  const found: string[] = [];
  const pass = async (page: Page, controls: number): Promise<void> => {
    const { covered } = keyboardOf(page);
    found.push(...(await covered('Tab', controls)), ...(await covered('Shift+Tab', controls)));
  };
  await pass(guest, 12);
  await pass(staff, 60);
  await staff.setViewportSize({ width: 390, height: 844 });
  await staff.getByLabel('Select').nth(3).click();
  await pass(staff, 60);
  expect(found).toEqual([]);
}, 90_000);
