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

test("an owner's picture with only a height shrinks whole, and a menu hangs out of a block that has a table", async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  const picture = `src='data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="800"/>'`;
  const pictures = `<img height="400" ${picture}><img style="height: 400px" ${picture}><img height="40" ${picture.replace('1600', '800')}>`;
  const menu = '<button style="position: absolute; top: 100%; height: 40px">Lunch</button>';
  const code = `${pictures}<div style="position: relative">Menu${menu}</div><table><tr><td>Monday</td></tr></table>`;
  await page.evaluate((code) => {
    localCache.articles[2101].otherOpts = JSON.stringify({ type: 'code', code });
    $('#content').empty();
    vrel.play.article(2101, $('#content'));
  }, code);
  const shapes = () => [...document.images].map(({ width, height }) => width / height);
  await expect.poll(() => page.evaluate(shapes)).toEqual([2, 2, 1]);
  // An owner's code may load the true picture late.
  await page.evaluate(() => document.images[2].setAttribute('src', document.images[0].src));
  await expect.poll(() => page.evaluate(() => document.images[2].width)).toBe(80);
  for (const width of [390, 1280]) {
    await page.setViewportSize({ width, height: 800 });
    await expect.poll(() => page.evaluate(shapes)).toEqual([2, 2, 2]);
    await page.getByText('Lunch').click({ timeout: 2000 });
    expect(await page.evaluate(() => $('.code-container').scrollTop())).toBe(0);
  }
  // A table may grow later, as with its pictures.
  await page.evaluate(() => $('.code-container td').append('<div style="width: 1500px"></div>'));
  await expect.poll(() => page.evaluate(() => $('.code-container').css('overflow-x'))).toBe('auto');
});

test("what a style sheet says of an owner's picture stays, also of one that shows late", async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  await page.evaluate(() => {
    const picture = (height: number) =>
      `<img height="${height}" src='data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="800"/>'>`;
    const sheet = '<style>.wide img { width: 100% } .free img { height: auto }</style>';
    const late = `<div class="wide late">${picture(60)}</div><div class="free late">${picture(40)}</div>`;
    const column = `<div style="display: flex; flex-direction: column">${picture(60)}</div>`; // it stretches what says no width
    const banners = `<div class="wide">${picture(60)}${picture(300)}</div>`;
    const code = `${sheet}<style>.late { display: none }</style>${banners}${late}${column}`;
    localCache.articles[2101].otherOpts = JSON.stringify({ type: 'code', code });
    $('#content').empty();
    vrel.play.article(2101, $('#content'));
  });
  await page.waitForFunction(() => [...document.images].every(({ complete }) => complete));
  await page.evaluate(() => $('.late').show());
  const sizes = () => page.evaluate(() => [...document.images].map(({ width, height }) => `${width} x ${height}`));
  await expect.poll(sizes).toEqual(['390 x 60', '390 x 195', '390 x 60', '390 x 195', '120 x 60']);
});

test('on a desktop small pictures stay small, and tables side by side; a short text is never cut off', async () => {
  const { page, origin } = await startJourney({ screen: 'desktop' });
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  const found = await page.evaluate(() => {
    const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="400"/>';
    const table = '<table style="float: left"><tr><td>Monday</td></tr></table>';
    const code = `<img height="40" src='data:image/svg+xml,${picture}'>${table}${table}`;
    localCache.articles[2101].otherOpts = JSON.stringify({ type: 'code', code });
    const owners = vrel.play.article(2101, $('#content')) as JQuery;
    locales['1'] = {
      en: '<table><tr><td style="white-space: nowrap">Bread, butter, olives, cheese and wine</td></tr></table>',
    };
    localCache.articles[501].menu_short_desc = 1;
    const text = vrel.play.article(501, $('#content'))?.find('[data-designer=menu_short_desc]')[0] as HTMLElement;
    const [first, second] = owners.find('table').get();
    return [owners.find('img').height(), second.offsetTop - first.offsetTop, text.scrollWidth - text.clientWidth];
  });
  expect(found).toEqual([40, 0, 0]);
});

test('what a plug-in adds to a row moves neither its picture nor its name', async () => {
  const { page, origin } = await startJourney();
  await page.goto(`${origin}/kit/kit.html?only=Offers`);
  const [before, after] = await page.evaluate(() => {
    const places = () => {
      const rows = [vrel.play.category(51, $('#content')), vrel.play.article(501, $('#content'))] as JQuery[];
      const placeIn = (row: JQuery, part: string) => {
        const [outer, inner] = [row, row.find(`[data-designer=${part}]`)].map((one) => one[0].getBoundingClientRect());
        return [inner.left - outer.left, inner.top - outer.top];
      };
      return [placeIn(rows[0], 'category_pic'), placeIn(rows[1], 'menu_pics'), placeIn(rows[1], 'menu_name')];
    };
    const plain = places();
    kesto_extend_template('mobile', 'category', 'test', (tile) =>
      tile.append('<div>From 5 pm, on weekdays only</div>'),
    );
    kesto_extend_template('mobile', 'article', 'test', (row) => row.prepend('<div style="height: 20px">Vegan</div>'));
    return [plain, places()];
  });
  const [, , [left, top]] = before;
  expect(after).toEqual([before[0], before[1], [left, top + 20]]);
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
  const path = '/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=51';
  const { page, element, servers } = await visitApp({ screen: 'desktop', path });
  const mark = (id: number) => element('articles', id).getByRole('button', { name: 'Information' });
  await servers.post('__content', { app: 'demo', table: 'articles', id: 502, values: { menu_desc: 0 } });
  await expect.poll(() => mark(502).count()).toBe(0);
  await mark(501).press('Enter');
  await page.locator('.kesto-details-picture.loaded').waitFor();
  const [image, words] = await page
    .locator('.kesto-details > *')
    .evaluateAll((parts) => parts.map((part) => part.getBoundingClientRect().toJSON()));
  expect(words.left).toBeGreaterThan(image.right);
  expect(words.bottom).toBeLessThan(image.bottom);
});

test('of 200 dishes only those near the screen are laid out, but all for a screenshot; code may reach over its neighbours', async () => {
  const { page, names, open } = await visitApp({ path: '/?pub=hkDemo01:::31&h-a-c-o=5' });
  await expect.poll(names).toContain('Starters');
  await page.evaluate(() => {
    const { articles } = localCache;
    for (let id = 1000; id < 1200; id++) articles[id] = { ...articles[501], id_menu: id };
    const code =
      '<div style="position: relative"><i id="tall" style="position: absolute; height: 300px">Tall</i></div>';
    articles[1000] = { ...articles[1000], article_type: 'code', otherOpts: { code } };
    const isLaidOut = (name: Element) => name.checkVisibility({ contentVisibilityAuto: true });
    const laidOut = (root: Document) => {
      root.body.getBoundingClientRect();
      return [...root.querySelectorAll('[data-designer="menu_name"]')].filter(isLaidOut).length;
    };
    Object.assign(window, { laidOut });
  });
  await open('Starters');
  const tall = page.locator('#tall');
  const isOnTop = (code: Element) => {
    const { left, top } = code.getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + 200) === code;
  };
  await expect.poll(() => tall.evaluate(isOnTop)).toBe(true);
  const count = await page.evaluate<number>('laidOut(document)');
  expect(count).toBeGreaterThan(2);
  expect(count).toBeLessThan(30);

  await page.evaluate(() => {
    $('.kesto-element-articles').slice(40).remove(); // the tool takes its time for each
    const onclone = (copy: Document) => Object.assign(window, { copied: (window as any).laidOut(copy) });
    const form = new vrel.form('', { shot: { type: 'upload', new: 1, html2canvas: 1, html2canvas_args: { onclone } } });
    form.container.appendTo(document.body).find('.kesto-btn').trigger('click');
  });
  await page.locator('.vrel-screenshot-bar').getByText('Take a screenshot').click();
  await expect.poll(() => page.evaluate('window.copied')).toBeGreaterThan(30);
});
