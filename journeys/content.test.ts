import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { startJourney } from './support/open-app';

declare let localCache: Record<string, any>;

test("an owner's code runs and reaches its article; what is wide in it fits a phone", async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  const [title, ...widths] = await page.evaluate(() => {
    const wide =
      '<img width="900" height="300"><table><tr><td><div style="width: 900px">Monday</div></td></tr></table>';
    const code = `<b>Welcome</b>${wide}<script>$el.attr("title", $el.find("b").text())</script>`;
    localCache.articles[2101].otherOpts = JSON.stringify({ type: 'code', code });
    const article = vrel.play.article(2101, $('#content'));
    const [block, picture] = ['.code-container', 'img'].map((part) => article?.find(part)[0] as HTMLElement);
    return [article?.attr('title'), block.clientWidth, block.scrollWidth, picture.offsetWidth];
  });
  expect(title).toBe('Welcome');
  expect(widths).toEqual(Array(3).fill(widths[0]));
  expect(widths[0]).toBeLessThanOrEqual(390);
});

test('an article shows the weather', async () => {
  const { page, origin } = await startJourney();
  await page.goto(origin);
  await page.waitForFunction('vrel.appflow.flags.kestovaready');
  await page.evaluate(() => {
    const article_opts = '{"type":"weather","widget_data":"Zurich","text":1}';
    localCache.articles = { 1: { id_menu: 1, article_type: 'widget', article_opts } };
    vrel.play.article(1, $(document.body));
  });
  await expect.poll(() => page.textContent('[data-designer="weather_block"]')).toContain('21.4° clear sky');
});

test('a dish that has details shows a mark, which the keyboard opens; a wide page has the words beside the picture', async () => {
  const { page, element } = await visitApp({ screen: 'desktop', path: '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=51' });
  const mark = (id: number) => element('articles', id).getByRole('button', { name: 'Information' });
  await mark(501).press('Enter');
  expect(await mark(502).count()).toBe(0);
  await page.locator('.kesto-details-picture.loaded').waitFor();
  const [image, words] = await page
    .locator('.kesto-details > *')
    .evaluateAll((parts) => parts.map((part) => part.getBoundingClientRect().toJSON()));
  expect(words.left).toBeGreaterThan(image.right);
  expect(words.bottom).toBeLessThan(image.bottom);
});
