import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { lostPropertyOf, NAME, SPA_PAGE, STATUS } from './support/lost-property';
import { openStation } from './support/station';
import { drag } from './support/touch';

test.each(['phone', 'desktop'] as const)(
  'on a %s a designed view has live rows, pages and a search',
  async (screen) => {
    const guest = await visitApp({ screen, path: SPA_PAGE });
    const { page, failures } = guest;
    const { open, rows, row, press, close, choose, stored } = lostPropertyOf(guest);

    await page.getByText('Spa today').click();
    const sauna = page.locator('[data-datasource-row][data-id="18"]');
    await sauna.getByText('60.00 CHF').waitFor();
    // Who has booked it, and when it is over, is up to the staff.
    expect(await sauna.innerText()).toBe('Treatment\nSauna for two\n15.01.2026 15:00\n60.00 CHF');
    await close();

    await open();
    expect(await rows.count()).toBe(20);
    await expect
      .poll(
        () =>
          rows
            .last()
            .scrollIntoViewIfNeeded()
            .then(() => rows.count()),
        { timeout: 10_000 },
      )
      .toBe(45);

    // A swipe is no click: that would open the row's form.
    await row(2).scrollIntoViewIfNeeded();
    await row(2).hover();
    const { x = 0, y = 0 } = (await row(2).boundingBox()) ?? {};
    if (screen === 'phone') await drag(page, [x + 220, y + 30], [x + 20, y + 30]);
    else {
      await page.mouse.move(x + 220, y + 30);
      await page.mouse.down();
      await page.mouse.move(x + 20, y + 30);
      await page.mouse.up();
    }
    await press('Yes');
    await row(2).getByText('Back home').waitFor();
    expect([(await stored())[2][STATUS], await page.getByLabel('Thing').count()]).toEqual(['returned', 0]);

    await page.getByPlaceholder('What have you lost?').fill('red sc');
    await expect.poll(() => rows.allInnerTexts()).toEqual(['Red scarf\nRestaurant\nBack home']);

    // The template's panel, a component, a condition and code.
    await choose('How it works');
    await page.getByText('Find your item').waitFor();
    await page.locator('.kesto-flow-sidebar').waitFor({ state: 'hidden' });
    expect(await page.locator('[data-id="content"]').innerText()).toMatch(
      /from us\.\n.* until\n\w+ \d+, \d{4}\nAt the front desk\nEvery day, 7:00–22:00$/,
    );
    expect(await page.getByText(/As a table|Swipe it/).count()).toBe(0);
    expect(failures).toEqual([]);
  },
);

test('two browsers see each other’s changes, in a designed view and in a table with its buttons', async () => {
  const guest = await visitApp({ screen: 'desktop', path: SPA_PAGE });
  const station = await openStation({ user: 'desk', beside: guest });
  const [atHome, atDesk] = [lostPropertyOf(guest), lostPropertyOf(station)];
  await Promise.all([atHome.open(), atDesk.open()]);

  await atHome.row(1).getByText('Blue umbrella').click();
  await atHome.save('My <b>own</b> umbrella');
  await atDesk.row(1).getByText('My <b>own</b> umbrella').waitFor();
  await atDesk.press('That’s mine', atDesk.row(2));
  await atDesk.press('Yes');
  await atHome.row(2).getByText('Back home').waitFor();

  const colleague = await openStation({ user: 'desk', beside: guest });
  const atBar = lostPropertyOf(colleague);
  await atBar.open();
  await Promise.all([atDesk.choose('As a table'), atBar.choose('As a table')]);
  await atBar.tableRow(3).getByText('Hand over').waitFor();
  await atDesk.press('Edit', atDesk.tableRow(3));
  await station.page.getByRole('dialog').getByLabel('Status').selectOption('returned');
  await atDesk.save('Sunglasses in a case');
  await atBar.tableRow(3).getByText('Sunglasses in a case').waitFor();
  expect(await atBar.tableRow(3).locator('.kesto-btn').allInnerTexts()).toEqual(['Edit']);
  expect((await atDesk.stored())[3][NAME]).toBe('Sunglasses in a case');
  await atBar.tableRow(4).getByText('Green backpack').click();
  await atBar.save('Rucksack');
  await atDesk.tableRow(4).getByText('Rucksack').waitFor();
  expect([guest.failures, station.failures, colleague.failures].flat()).toEqual([]);
});
