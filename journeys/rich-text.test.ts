import { expect, test } from 'vitest';
import type { RichText } from '../src/deferred/pickers/rich-text';
import { openPlainPage } from './support/plain-page';

declare const widget: RichText;
declare const heard: string[];
declare const saved: { story?: string };

const VIDEO = 'https://www.youtube.com/embed/harbour';
const FRAME = `<iframe src="${VIDEO}" allowfullscreen=""></iframe>`;

/** An editor in the form of a stored record. Foreign hosts answer with nothing, and are noted. */
async function openEditor(stored: string, { isScriptMissing = false } = {}) {
  const { page, failures } = await openPlainPage();
  const foreign = new Set<string>();
  await page.route(
    ({ hostname }) => !hostname.endsWith('localhost'),
    (route) => {
      foreign.add(route.request().url());
      return route.fulfill({ body: '' });
    },
  );
  if (isScriptMissing) await page.route(/rich-text\.js/, (route) => route.abort());
  await page.evaluate((stored) => {
    const heard: string[] = [];
    const keyUp = (markup: string) => heard.push(markup);
    const story = { type: 'textarea', tiny: 1, label: 'Story', required: 1, edit: 1, keyUp };
    const form = new vrel.form(
      'Dish',
      { story },
      { story: stored },
      '',
      (saved) => Object.assign(window, { saved }),
      true,
    );
    form.show();
    Object.assign(window, { widget: form.container.find('.has-tiny').data('richText'), heard });
  }, stored);
  return {
    page,
    foreign,
    failures,
    text: page.getByRole('textbox', { name: 'Story' }),
    press: (name: string) => page.getByRole('button', { name, exact: true }).click(),
    markup: () => page.evaluate(() => widget.get()),
    async save() {
      await page.getByRole('button', { name: /^Save/ }).click();
      return page.evaluate(() => (typeof saved === 'undefined' ? 'refused' : saved.story));
    },
  };
}

test('a video survives an edit, handlers in stored text never run, and nothing else comes from foreign hosts', async () => {
  const traps = '<img src="/none" onerror="window.ran = 1"><svg onload="window.ran = 1"></svg>';
  const { page, text, press, save, foreign, failures } = await openEditor(
    `<p onclick="window.ran = 1">Soup</p><p>${FRAME}${traps}</p><script>window.ran = 1</script>`,
  );
  await text.getByText('Soup').click();
  await page.keyboard.type(' of the day');
  await press('HTML source');
  expect(await text.inputValue()).toContain('<p>Soup of the day</p>');
  await text.fill(`${await text.inputValue()}<p>With bread${traps}</p>`);
  await press('HTML source');
  await text.getByText('With bread').click();
  await page.keyboard.type('!<hr>'); // as embed code is pasted

  const story = await save();
  expect(story).not.toContain('window.ran');
  for (const kept of [FRAME, '<p>Soup of the day</p>', '!<hr>']) expect(story).toContain(kept);
  expect(await text.innerText()).toMatch(/Soup of the day\s+With bread\s*!/);
  expect(await page.evaluate('window.ran')).toBeUndefined();
  expect([[...foreign], failures]).toEqual([[VIDEO], []]);
});

test('a stored text neither leads the page away, nor covers it, nor adds a column to the save', async () => {
  const stored = [
    '<meta http-equiv="refresh" content="0;url=https://trap.example/"><base href="https://trap.example/">',
    '<link rel="stylesheet" href="https://trap.example/look.css">',
    '<div class="vrel-form-block" data-col="paid" data-depth="1" data-type="hidden"><input type="hidden" value="1"></div>',
    '<div class="prevent main-preventer">Soup</div><div style="position: fixed; inset: 0; z-index: 99999">Bread</div>',
  ].join('');
  const { page, text, save, foreign } = await openEditor(stored);
  await text.getByText('Bread').waitFor();
  await save();
  expect(await page.evaluate(() => [saved, document.baseURI === location.href])).toEqual([{ story: stored }, true]);
  expect([...foreign]).toEqual([]);
});

test('a text that is only looked at stays as it is stored, also after another has been set', async () => {
  const stored = "Fish &amp; <B CLASS='x'>chips</B>\r\n&lt;3<br/>today<script>embed()</script>";
  const { page, text, press, markup, save } = await openEditor(stored);
  await text.click();
  await page.keyboard.press('ArrowLeft');
  await press('HTML source');
  await press('HTML source');
  await page.keyboard.press('Control+End');
  await page.waitForTimeout(700); // the editor tidies up after a pause
  expect([await save(), await page.evaluate(() => heard)]).toEqual([stored, []]);
  await text.press('Control+End');

  await page.keyboard.type('!');
  expect(await markup()).toMatch(/^<p>Fish &amp; .*<br>today!<\/p>$/s);
  await page.evaluate(() => widget.set('<i>Fisch</i>'));
  await page.keyboard.press('Control+z');
  expect([await markup(), await text.innerText()]).toEqual(['<i>Fisch</i>', 'Fisch']);

  await page.keyboard.press('Control+a');
  await page.keyboard.press('Backspace');
  expect(await markup()).toBe('');
});

test('the tools make lists, bold words and links, and the editor ends with its dialog', async () => {
  const { page, text, press, markup, save, failures } = await openEditor('');
  await text.waitFor();
  expect(await save()).toBe('refused'); // which brings the focus into the text
  await page.keyboard.type('x');
  expect(await markup()).toBe('<p>x</p>');
  await page.keyboard.press('Backspace');
  await press('List');
  await press('Bold');
  await page.keyboard.type('Soup');
  expect(await page.getByRole('button', { pressed: true }).count()).toBe(2);
  await press('Bold');
  await page.keyboard.press('Enter');
  await page.keyboard.insertText('Menu');
  await page.keyboard.press('Shift+Home');

  await press('Link');
  await page.keyboard.press('Escape'); // closes the link's form, and not the dialog
  await page.getByRole('button', { name: 'Link' }).press('Enter');
  await page.keyboard.type('https://example.com/menu');
  await page.keyboard.press('Enter');
  const list = (second: string) => `<ul><li><strong>Soup</strong></li><li>${second}</li></ul>`;
  await expect.poll(markup).toBe(list('<a href="https://example.com/menu">Menu</a>'));

  await press('Link');
  // The editor tidies its invisible marks at any time, also now.
  await text.locator('strong').evaluate((word) => word.append('\ufeff'));
  await press('Remove');
  await expect.poll(markup).toBe(list('Menu'));
  expect(await page.evaluate(() => heard.at(-1))).toBe(list('Menu'));

  await page.evaluate(() => vrel.modal.closeAll());
  // An editor that has ended takes its text away.
  await expect.poll(() => page.evaluate(() => widget.element.find('[role=textbox]').length)).toBe(0);
  expect(failures).toEqual([]);
});

test('without its script the text is covered, then open as markup, and the editor can be asked for again', async () => {
  const { page, text, press, markup, save } = await openEditor('<p>Soup</p>', { isScriptMissing: true });
  expect([await text.count(), await markup()]).toEqual([0, '<p>Soup</p>']);
  await text.fill('<p>Stew</p>');
  expect(await save()).toBe('<p>Stew</p>');

  await page.unroute(/rich-text\.js/);
  await press('Retry');
  await expect.poll(() => text.locator('p').allInnerTexts()).toEqual(['Stew']);
});
