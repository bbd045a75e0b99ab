/*
 * Opens forms of the kit in a browser, fills them by clicks or keys, and compares what they save.
 * openForm gives a test its own page and helpers that find fields and buttons by their accessible
 * names. A press on Create ends either in a refusal that the test reads or in a dialog with the
 * saved values as JSON, so `saved` belongs after a Create that goes through. The last test builds
 * a small form in the guests' app instead, to read its colours.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { openKit } from './support/kit';

/** Opens one of the kit's forms. What it saves shows in a dialog. */
async function openForm(name: string, screen: 'phone' | 'desktop') {
  const page = await openKit('Forms', screen);
  await page.getByRole('button', { name, exact: true }).click();
  const dialog = page.getByRole('dialog');
  await dialog.locator('.button-active').first().waitFor();
  const field = (label: string): Locator => dialog.getByRole('textbox', { name: label, exact: true });
  // Field names must match as a whole, button names only from their start, so more text may follow
  // the label. The label goes into the pattern unescaped, and the click fails if two buttons fit.
  const press = (label: string) => dialog.getByRole('button', { name: new RegExp(`^${label}`) }).click();
  // textContent waits for the element. Should it be empty, JSON.parse throws, so a missing result
  // can't pass for an empty one.
  const saved = async () => JSON.parse((await page.locator('.kit-values').textContent()) ?? '');
  return { page, dialog, field, press, saved };
}

test.each([
  ['phone', false],
  ['desktop', true],
] as const)('on a %s, a dependent field appears, hides and leaves the values', async (screen, hasTwoColumns) => {
  const { dialog, field, press, saved } = await openForm('Tabs', screen);
  // Fields with the same top edge stand in one row. Guest and E-mail share a row only on the
  // desktop, ZIP and City on both screens.
  const top = (label: string) => field(label).evaluate((input: HTMLElement) => input.getBoundingClientRect().top);
  await field('Guest').click();
  expect([(await top('Guest')) === (await top('E-mail')), await top('ZIP')]).toEqual([
    hasTwoColumns,
    await top('City'),
  ]);
  await field('Guest').fill('Mira Keller');
  await press('Price');
  await field('Voucher').fill('SUMMER');

  await press('Content');
  const children = dialog.getByRole('switch', { name: 'With children' });
  expect(await field('Their ages').isVisible()).toBe(false);
  // The ages are typed while the switch is on and hidden when it goes off. They must not be saved:
  // the expected object has no such key, and toEqual fails on an extra one.
  await children.click();
  await field('Their ages').fill('4 and 7');
  await children.click();
  expect(await field('Their ages').isVisible()).toBe(false);
  await press('Create');
  const untouched = { email: '', zip: '', city: '', wishes: '', price: null };
  expect(await saved()).toEqual({ ...untouched, guest: 'Mira Keller', children: 0, code: 'SUMMER' });
});

test('a required field of an earlier step is named and brought back, and all that was typed is still there', async () => {
  const { page, dialog, field, press, saved } = await openForm('Step by step', 'phone');
  await field('City').fill('Zürich');
  await press('Next');
  await dialog.getByRole('switch').click();
  await field('Their ages').fill('4 and 7');
  await press('Next');
  await field('Voucher').fill('SUMMER');
  await press('Create');

  expect(await page.getByRole('alert').innerText()).toMatch(/^Guest\s+Required\s*$/);
  const description = (input: HTMLElement) =>
    document.getElementById(input.getAttribute('aria-describedby') ?? '')?.textContent;
  expect([await field('Guest').evaluate(description), await field('City').inputValue()]).toEqual([
    'Required',
    'Zürich',
  ]);
  // The text goes to whatever has the focus, so this works only if the refusal has shown the first
  // step again and put the focus into Guest.
  await page.keyboard.insertText('Mira Keller');
  expect(await dialog.locator('.vrel-form-error').count()).toBe(0);
  for (const button of ['Next', 'Next', 'Create']) await press(button);
  expect(await saved()).toMatchObject({ guest: 'Mira Keller', city: 'Zürich', ages: '4 and 7', code: 'SUMMER' });
});

test('on a phone, a double tap on Next saves no unseen step, and a refusal covers neither button nor field', async () => {
  const { page, dialog, field, press } = await openForm('Step by step', 'phone');
  await page.setViewportSize({ width: 390, height: 560 });
  await field('Guest').fill('Mira Keller');
  await field('City').fill('Zürich');
  await press('Next');
  await dialog.getByRole('button', { name: /^Next/ }).dblclick();
  // The first of the two clicks shows the last step. Had the second one counted as Create, a
  // refusal would stand here, as it does after the real press below.
  expect([await field('Voucher').isVisible(), await page.getByRole('alert').count()]).toEqual([true, 0]);

  await press('Create');
  const edges = (part: Locator) => part.evaluate((element) => element.getBoundingClientRect().toJSON());
  const toast = await edges(page.locator('.kesto-toasts'));
  // Edges count downwards: the toast has to end above the footer with its buttons and begin below
  // the message at the field.
  expect(toast.bottom).toBeLessThan((await edges(dialog.locator('.vrel-modal-footer'))).top);
  expect(toast.top).toBeGreaterThan((await edges(dialog.locator('.vrel-form-error'))).bottom);
});

test('the keyboard alone gets through tabs, a switch, a folded field, a lock and a refusal', async () => {
  const { page, dialog, saved } = await openForm('Tabs', 'desktop');
  const { keyboard } = page;
  const focused = () =>
    page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent?.trim());
  const use = async (name: string, key: string) => {
    for (let tries = 0; (await focused()) !== name; tries++) {
      // Tab is pressed up to 21 times, for tries 0 to 20, and not at all if the focus is already
      // there. Without the limit, a name that can't be reached would keep the loop going.
      if (tries > 20) throw new Error(`The keyboard doesn't reach "${name}".`);
      await keyboard.press('Tab');
    }
    // A line break is typed as Enter, and an empty string presses nothing, which leaves just the
    // focus.
    await keyboard.type(key);
  };
  await use('Help', '');
  expect(await page.getByRole('tooltip').innerText()).toBe('As it stands on the booking.');
  await use('Guest', 'Mira');
  await use('Content', '\n');
  await use('With children', ' ');
  await use('Wishes', '\n');
  await keyboard.press('Tab');
  await keyboard.type('Window');
  await use('Price', '\n');
  // textContent joins the texts of the button without a space. Enter opens the lock, and then the
  // field with the shorter name can be reached.
  await use('Price of the menuAs on the card', '\n');
  await use('Price of the menu', '45');
  await use('Voucher', 'SUMMER');
  await use('Create', '\n');

  // The key that was refused goes up in the wrong field, and must not count as its change.
  expect([await focused(), await dialog.locator('.vrel-form-error').isVisible()]).toEqual(['Their ages', true]);
  await keyboard.type('4');
  await use('Create', '\n');
  expect(await saved()).toMatchObject({ guest: 'Mira', children: 1, ages: '4', wishes: 'Window', price: '45' });
});

test('a dish is written in two languages, one of them pasted, and translated into a third, all by keyboard', async () => {
  const { page, dialog, field, press, saved } = await openForm('In three languages', 'desktop');
  const { keyboard } = page;
  const use = (name: string) => dialog.getByRole('button', { name }).first().press('Enter');
  await field('Name').pressSequentially('Fish soup');
  await field('Price').pressSequentially('25.5x');
  await field('Description').pressSequentially('With bread');
  await use('One more');
  await field('For the kitchen').pressSequentially('Fischsuppe');
  // This field only lends its text to the clipboard: cut out here, it is pasted as the German name
  // later, and the field itself is saved as '{}'.
  await keyboard.press('Control+a');
  await keyboard.press('Control+x');
  await use('Create');
  expect(await dialog.locator('.vrel-form-error').innerText()).toBe('Missing language: German');

  await use('DE: German');
  expect([await field('Name').inputValue(), (await field('Description').innerText()).trim()]).toEqual(['', '']);
  await field('Name').press('Control+v');
  await use('FR: French');
  await dialog.getByRole('button', { name: 'Translate: English → French' }).last().press('Enter');
  await field('Description').getByText('[fr] With bread').waitFor();
  await press('Create');
  // A multilingual value is itself a JSON string with one key for each language that was filled.
  // Name has no French and Description no German, and both are accepted.
  expect(await saved()).toEqual({
    name: '{"en":"Fish soup","de":"Fischsuppe"}',
    price: '25.5',
    story: '{"en":"<p>With bread</p>","fr":"<p>[fr] With bread</p>"}',
    pieces: 2,
    note: '{}',
  });
});

test('a double click on Next or Back goes one step, and never loses the form', async () => {
  const { dialog, press } = await openForm('Step by step', 'desktop');
  const step = () => dialog.locator('.form-steps > .button-active').getAttribute('data-group-id');
  const first = await step();
  const twice = (name: string) => dialog.getByRole('button', { name: new RegExp(`^${name}`) }).dblclick();
  await twice('Next');
  const second = await step();
  // The steps run 1, 2, 3, then back to 2 and 1. Going back two at once would give the first step
  // instead of `second`, and the last double click must not close the dialog from step 1.
  await press('Next');
  await twice('Back');
  expect(await step()).toBe(second);
  await twice('Back');
  expect(await step()).toBe(first);
});

test('a double click on a heading that folds leaves its fields open', async () => {
  const { dialog, field } = await openForm('Tabs that fold', 'desktop');
  const heading = dialog.locator('[data-group-id]').first();
  await heading.click();
  await field('Guest').waitFor({ state: 'hidden' });
  // The group is folded by now, and the double click has to count as one. Two toggles would fold
  // it again, and fill would wait in vain for a visible field.
  await heading.dblclick();
  await field('Guest').fill('Mira Keller');
});

test("guests can read the open tab and the shown language, whatever colour the business's buttons have", async () => {
  const { page } = await visitApp();
  await page.waitForFunction(() => vrel.form);
  await page.evaluate(() => {
    const groups = { general: { collection: ['name'] } };
    new vrel.form('', { name: { type: 'text', new: 1, multilanguage: 1 } }, null, groups).show();
  });
  const active = page.locator('.button-active');
  const inks = () => active.evaluateAll((buttons) => buttons.map((button) => getComputedStyle(button).color));
  // One group and one multilingual field make two active buttons, the tab and the language.
  await expect.poll(inks).toEqual(Array(2).fill('rgb(255, 255, 255)'));
});
