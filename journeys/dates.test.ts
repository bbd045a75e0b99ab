import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

/** It is Thursday, 15 January 2026, 11:40. The kit's restaurant serves from 11:45, and never on Mondays. */
const openPickers = (screen: 'phone' | 'desktop') =>
  openKit('Dates and times', screen, (page) => page.clock.setFixedTime(new Date('2026-01-15T11:40:00Z')));

const panel = (page: Page) => page.locator('.picker[role=dialog]');
const focused = (page: Page) =>
  page.locator(':focus').evaluate((element) => element.getAttribute('aria-label') ?? element.textContent);

test('the keyboard alone reserves a table in a dialog, and hears where it is', async () => {
  const page = await openPickers('desktop');
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return focused(page);
  };
  await page.getByRole('button', { name: 'Date in a dialog' }).click();
  const [date, time] = ['Date', 'Time'].map((name) => page.locator('.vrelModal').getByRole('combobox', { name }));
  await date.focus();

  expect(await press('Enter')).toMatch(/^Thursday,? (15 January|January 15),? 2026$/);
  expect(await press('ArrowRight', 'ArrowRight', 'ArrowRight', 'ArrowRight')).toMatch(/^Tuesday.* 20\b/);
  expect(await press('Tab')).toBe('Back');
  expect(await press('Shift+Tab', 'Shift+Tab')).toBe('Next month');
  expect(await press('Enter', 'Tab', 'ArrowDown', ' ')).toBe('Date');
  expect(await date.inputValue()).toBe('08.02.2026');

  expect(await press('Tab', ' ')).toBe('11:45');
  expect(await press('ArrowUp', 'ArrowDown', 'ArrowDown', 'ArrowLeft')).toBe('13:30');
  expect(await press('Escape')).toBe('Time');
  expect(await time.inputValue()).toBe('11:45');
  await press('ArrowDown', 'End', 'Enter');
  expect([await time.inputValue(), await panel(page).count()]).toEqual(['22:00', 0]);
});

test('leaving a panel never cancels its dialog, and it goes when the dialog goes', async () => {
  const page = await openPickers('desktop');
  await page.getByRole('button', { name: 'Date in a dialog' }).click();
  const dialog = page.locator('.vrelModal:not([data-success])');
  await dialog.locator('.datepicker').click();
  expect(await dialog.getByRole('button', { name: 'Cancel' }).isVisible()).toBe(false);
  await page.mouse.click(5, 5);
  expect([await panel(page).count(), await dialog.getByRole('button', { name: 'Cancel' }).isVisible()]).toEqual([
    0,
    true,
  ]);

  await dialog.locator('.timepicker').click();
  await panel(page).waitFor();
  await page.evaluate(() => vrel.modal.closeAll());
  await expect.poll(() => panel(page).count()).toBe(0);
});

test('on the smallest phone both panels are whole, with room for a finger, also over a popup', async () => {
  const page = await openPickers('phone');
  await page.setViewportSize({ width: 320, height: 568 });
  const faults = () =>
    panel(page).evaluate((element) => {
      const { left, top, right, bottom } = element.getBoundingClientRect();
      const small = [...element.querySelectorAll<HTMLElement>('button, [role=option]')].filter(
        (target) => Math.min(target.offsetWidth, target.offsetHeight) < 44,
      );
      return [Math.max(0, -left, -top, right - innerWidth, bottom - innerHeight), ...small.map((one) => one.outerHTML)];
    });
  await page.locator('#reservation .datepicker').tap();
  await expect.poll(faults).toEqual([0]);
  await panel(page).getByRole('button', { name: 'Back' }).tap();

  await page.getByRole('button', { name: 'Time in a popup' }).tap();
  await page.locator('.popup-classic .timepicker').tap();
  await expect.poll(faults).toEqual([0]);
  await panel(page).getByRole('option', { name: '19:30' }).tap();
  expect(await page.locator('.popup-classic .timepicker').inputValue()).toBe('19:30');
});

test('the calendar speaks the language that was switched to', async () => {
  const page = await openPickers('desktop');
  for (const [language, day, next] of [
    ['de', 'Freitag, 16. Januar 2026', 'Nächster Monat'],
    ['fr', 'vendredi 16 janvier 2026', 'Mois suivant'],
  ]) {
    await page.evaluate((code) => Object.assign(languages, { activeLang: code }), language);
    await page.locator('#reservation .datepicker').click();
    expect(await panel(page).getByRole('button', { name: next }).count()).toBe(1);
    await panel(page).getByRole('button', { name: day }).click();
  }
});

test('a stored date opened in New York for an owner in Zurich and saved untouched is unchanged', async () => {
  const page = await openKit('Forms', 'phone', async (page) => {
    const device = await page.context().newCDPSession(page);
    await device.send('Emulation.setTimezoneOverride', { timezoneId: 'America/New_York' });
    // The kitchen in Zurich has closed, and what is stored lies on the day before in New York.
    await page.clock.setFixedTime(new Date('2026-01-15T22:30+01:00'));
  });
  const seconds = (text: string) => String(Date.parse(text) / 1000);
  const stored = { day: seconds('2026-07-20T00:00+02:00'), visit: seconds('2026-01-17T01:10:30+01:00'), call: '18:00' };

  const save = async (record: object) => {
    await page.evaluate((data) => {
      timezone = 'Europe/Zurich';
      const both = { edit: 1, return_UTC_timestamp: true };
      const columns = {
        day: { ...both, type: 'date', label: 'Day' },
        visit: { ...both, type: 'datetime', label: 'Visit', max_time: '22:00' },
        call: { edit: 1, type: 'time', label: 'Call', convert_selected_to_UTC: true },
      };
      const keep = (saved: object) => Object.assign(window, { saved }) && form.close();
      const form = new vrel.form('Booking', columns, data, '', keep, true);
      Object.assign(window, { saved: undefined });
      form.show();
    }, record);
    const shown = ['Day', 'Visit, Date', 'Visit, Time', 'Call'].map((name) =>
      page.getByRole('dialog').getByRole('combobox', { name, exact: true }).inputValue(),
    );
    expect(await Promise.all(shown)).toEqual(['20.07.2026', '17.01.2026', '01:10', '13:00']);
    await page.getByRole('button', { name: /^Save/ }).click();
    await page.locator('.vrelModal').waitFor({ state: 'detached' });
    return page.evaluate<object>('saved');
  };
  expect(await save(await save(stored))).toEqual(stored);
});
