/*
 * Opens the kit page through openKit and checks it from the outside, by measuring its layout,
 * reading its text and pressing its keys. Each test opens a page of its own; the first argument is
 * a comma-separated list of names, or empty. What is passed to page.evaluate runs inside the page,
 * so it sees globals such as vrel and $ but no variables of the test, and hands back plain data.
 * Results that settle late are polled, while a single evaluate reads the page just once.
 */
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

test('every element fits screens of all widths, and can be read', async () => {
  const page = await openKit('');
  for (const width of [320, 390, 768, 1280]) {
    // The open page is resized, not loaded again, so the layout has to follow a change of width.
    await page.setViewportSize({ width, height: 844 });
    // Puts both checks in one array, the page's scroll width and then the markup of each element
    // that is too small, so a failed comparison prints the culprits.
    const found = () =>
      page.evaluate(() => {
        // An element that isn't rendered has no client rects; it is left out, as nobody reads it.
        const shown = [...document.querySelectorAll('.kit *')].filter((element) => element.getClientRects().length);
        // Computed sizes come in pixels: "12.8px" becomes 12.8 and is reported, "13px" passes.
        const small = shown.filter((element) => Number.parseFloat(getComputedStyle(element).fontSize) < 13);
        // The scroll width grows when something sticks out: an element that ends at 350 on a 320
        // wide page makes it 350.
        return [document.documentElement.scrollWidth, ...small.map((element) => element.outerHTML)];
      });
    await expect.poll(found).toEqual([width]);
  }
});

test('the smallest phone shows all answers to a question and all buttons of a dialog', async () => {
  const page = await openKit('Buttons');
  await page.setViewportSize({ width: 320, height: 568 });
  // Gives one boolean for each match, so the result tells the number of buttons as well as whether
  // each fits.
  const isWhole = (selector: string) =>
    page.locator(selector).evaluateAll((buttons) =>
      buttons.map((button) => {
        const { left, right, bottom } = button.getBoundingClientRect();
        // The last condition catches a button that is inside the window but whose own text runs
        // over its edge.
        return left >= 0 && right <= innerWidth && bottom <= innerHeight && button.scrollWidth <= button.clientWidth;
      }),
    );
  await page.evaluate(() => {
    // Builds new buttons on each call, because an element has one parent: a shared set would move
    // from the modal to the popup.
    const answers = () => ['Passwort vergessen', 'Registrieren'].map((text) => vrel.ele.btn('', text));
    vrel.modal.new('Gast', '', true, answers());
    vrel.popup.classic('Anmelden?', '', true, answers());
  });
  // Three, although answers() gives two buttons: one more link in each dialog must fit as well.
  const whole = [true, true, true];
  // Before a dialog is drawn, its selector matches nothing and gives [], which differs from three
  // times true, so the poll goes on instead of passing early.
  await expect
    .poll(async () => [await isWhole('.btns:not(.kesto-qable-entry) > a'), await isWhole('.vrel-modal-buttons > a')])
    .toEqual([whole, whole]);
});

test('what guests and servers write is shown as they wrote it', async () => {
  const page = await openKit('');
  const text = await page.locator('.kit').innerText();
  // Splitting gives one piece more than there are matches, so 4 pieces mean 3 places: the tile,
  // the alert and the comment in kit/display.ts. A further use of that string there changes this
  // number.
  expect(text.split('<img src=x onerror="document.title=1"> {{7*7}}')).toHaveLength(4);
  expect(await page.locator('.kit img[src=x]').count()).toBe(0);
  // Had the image been created and failed to load, its onerror would have set the title to 1.
  expect(await page.title()).toBe('UI kit');

  for (const name of ['Error', 'Picture']) {
    // Without exact, a name also matches as part of a longer one, in upper or lower case.
    await page.getByRole('button', { name, exact: true }).click();
    expect(await page.locator('.vrelModal').textContent()).toContain('<img src=x onerror=alert(1)> {{7*7}}');
    // The locator above must match a single dialog, so the first one has to go before the next
    // opens.
    await page.evaluate(() => vrel.modal.closeAll());
  }
});

test('a table shows the same values as the fields of a form', async () => {
  const page = await openKit('Form fields,Fields in a table', 'desktop');
  // The comparison below runs once and doesn't retry, so it has to wait for this price to be
  // drawn.
  await page.locator('.vrel-form-join-line', { hasText: '9.50 CHF' }).waitFor();
  const missing = await page.evaluate(() => {
    $('.grid-entry-helper').remove(); // only a form explains its choices
    const chosen = '.kesto-nav.active, .grid-entry.checked, .grid-selectable > .grid-entry, .selection-entry';
    const others = '.vrel-form-join-line, .kesto-form-typeSelector strong, .kesto-form-bigNumber';
    // Drops tags and white space, since a field holds the raw text and a cell its rendering: "No
    // onions,<br>please." becomes "Noonions,please." on both sides.
    const plain = (text: string | null) => (text ?? '').replace(/<[^>]+>|\s/g, '');
    const cells = document.querySelectorAll('.kesto-qable-row > *');
    // Fields and cells are paired by position alone, the third field with the third cell, so both
    // sections must keep the same order.
    return [...document.querySelectorAll('[data-stored]')].flatMap((field, place) => {
      const parts = field.querySelectorAll<HTMLSelectElement>(`input, textarea, select, ${chosen}, ${others}`);
      // Takes the chosen option's text from a select, the value from an input or textarea, and the
      // text content from the rest. An empty value stays '' and is found in every cell, so it is
      // never reported.
      const words = Array.from(parts, (part) => part.selectedOptions?.[0]?.text ?? part.value ?? part.textContent);
      return words.filter((text) => !plain(cells[place].textContent).includes(plain(text)));
    });
  });
  // Passwords stay secret, and colours and icons need no words.
  expect(missing).toEqual(['Lemon-7-H', 'Le', 'Lemon-7-H', '#1f7a5a', 'rgba(242, 176, 74, 0.5)', 'navicon']);
});

test('the keyboard alone finds a dish, opens a section and answers a panel', async () => {
  const page = await openKit('Buttons,Tiles,Choices,Messages,Lists,Fields,Search and check,Navigation', 'desktop');
  const focusOn = (name: string) => page.getByRole('button', { name, exact: true }).first().focus();
  const focused = () => page.evaluate(() => document.activeElement?.textContent);

  await page.getByRole('button', { name: 'Find my location' }).first().focus();
  // Picks the search that has boxes as later siblings, which is how searchAndCheck in
  // kit/fields.ts builds it.
  await page.locator('.kesto-ele-search-container:has(~ .kesto-ele-box) > input').first().focus();
  await page.keyboard.press('Shift+Tab'); // out of the field, past its own box
  await page.keyboard.press('Tab');
  // Keys go to whatever has the focus, so the search below works only if Tab led back into the
  // field.
  await page.keyboard.type('lemon');
  const dishes = page.locator('.kesto-ele-search-container ~ .kesto-ele-box:visible');
  await expect.poll(() => dishes.first().textContent()).toBe('Lemonade');

  await focusOn('How to find us');
  await page.keyboard.press('Enter');
  // "Opening hours" is open from the start, so 2 means that Enter opened this section and left the
  // other one open.
  expect(await page.locator('.kesto-ele-collapsible-t.active').count()).toBe(2);

  await focusOn('Right panel');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab'); // there is but one thing to reach
  await page.keyboard.press('Enter');
  // The second Tab had to stay within the panel: Enter pressed the one thing in it, which closed
  // the panel and gave the focus back to the button that had opened it.
  expect(await page.locator('.kesto-menu').count()).toBe(0);
  expect(await focused()).toBe('Right panel');
});

test('the page has the servers of the local platform: it asks them, and stores files', async () => {
  const page = await openKit('Buttons');
  // Both calls report through a callback, so each is wrapped in a promise which that callback
  // resolves; evaluate waits for the two. What upload reports goes straight to fetch, so the text
  // compared below has been stored and read back.
  const [icons, stored] = await page.evaluate(() =>
    Promise.all([
      new Promise((answered) => vrel.ask({ target: 'Icons/Get', fields: { group: 'fontawesome' }, answered })),
      new Promise<string>((stored) => vrel.firebase.files().upload('Menu', 'string', stored, 'uploads', '.txt'))
        .then(fetch)
        .then((response) => response.text()),
    ]),
  );
  // The answer may hold more icons and other properties than these.
  expect(icons).toMatchObject({ result: expect.arrayContaining(['fa fa-rocket']) });
  expect(stored).toBe('Menu');
});

test('a narrow column breaks no word of the lists in its cells', async () => {
  const page = await openKit('Fields in a table', 'desktop');
  await page.addStyleTag({ content: '.kesto-qable-row [data-type=values] { width: 90px }' });
  // Keeps titles of a single word, as several words may well wrap.
  const titles = page.locator('.kesto-qable-row [data-rows-col]').filter({ hasText: /^\S+$/ });
  await titles.first().waitFor({ state: 'attached' });
  const linesOf = (all: Element[]) =>
    all.map((title) => {
      // A range over the text has a rect for each line, whereas a block element has one however
      // often its text wraps.
      const text = document.createRange();
      text.selectNodeContents(title);
      return text.getClientRects().length;
    });
  // The set holds the different line counts: a broken word adds a 2, and no titles at all leave it
  // empty, so both fail.
  expect(new Set(await titles.evaluateAll(linesOf))).toEqual(new Set([1]));
});
