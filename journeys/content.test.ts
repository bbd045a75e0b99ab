import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';

declare let localCache: Record<string, any>;

test("an owner's code runs and reaches its article", async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  const title = await page.evaluate(() => {
    const code = '<b>Welcome</b><script>$el.attr("title", $el.find("b").text())</script>';
    localCache.articles[2101].otherOpts = JSON.stringify({ type: 'code', code });
    return vrel.play.article(2101, $('#content'))?.attr('title');
  });
  expect(title).toBe('Welcome');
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
