import type { Bench } from './bench';

declare let localCache: Record<string, any>;

const FRAME = 1000 / 60;

/** Draws 500 articles as a long menu does, and the same markup by plain Vue; then changes one price. */
export async function drawArticles({ browser, origin }: Bench): Promise<{ all: number; one: number }> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${origin}/?pub=hkDemo01:::31&h-a-c-o=5&h-a-c-c=52`);
  await page.locator('.kesto-element-articles').first().waitFor();
  await page.addScriptTag({ path: 'node_modules/vue/dist/vue.global.prod.js' });
  const times = await page.evaluate(async () => {
    const frame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
    const add = () => document.body.appendChild(document.createElement('div'));

    const rows: Record<string, any> = {};
    for (let id = 10_000; id < 10_500; id++)
      rows[id] = { ...localCache.articles[501], id_menu: id, menu_price: `${id / 100}` };
    Object.assign(localCache.articles, rows);
    const menu = $(add());
    let start = performance.now();
    for (const id of Object.keys(rows)) vrel.play.article(id, menu, { bind: { element: () => {} } });
    menu.height();
    const app = performance.now() - start;
    await frame();

    start = performance.now();
    const changed = menu.children().eq(250);
    const before = changed.text();
    localCache.articles[10_250].menu_price = '1.23';
    await Promise.resolve().then(() => {});
    menu.height();
    const change = performance.now() - start;
    if (changed.text() === before) throw new Error('The changed price does not show.');

    // Every text and attribute of the same markup becomes a binding, as they are in the app.
    const values: string[] = [];
    const bind = (value: string) => `row[${values.push(value) - 1}]`;
    const write = (node: Node): string => {
      if (node instanceof Text) return `{{ ${bind(node.data)} }}`;
      if (!(node instanceof Element)) return '';
      const attributes = [...node.attributes].map(({ name, value }) => ` :${name}="${bind(value)}"`).join('');
      return `<${node.localName}${attributes}>${[...node.childNodes].map(write).join('')}</${node.localName}>`;
    };
    const template = `<div v-for="row in rows">${write(menu.children()[0])}</div>`;
    menu.remove();
    const plainRows = Object.keys(rows).map(() => [...values]);
    const place = add();
    await frame();
    start = performance.now();
    (window as any).Vue.createApp({ template, data: () => ({ rows: plainRows }) }).mount(place);
    place.getBoundingClientRect();
    return { app, change, plain: performance.now() - start };
  });
  await page.close();
  return { all: times.app / times.plain, one: times.change / FRAME };
}
