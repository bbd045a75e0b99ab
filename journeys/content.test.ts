import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';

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
