import type { Page } from 'playwright-core';

/** What the app has drawn, as plain Vue would be given it. */
interface Drawn {
  /** The element around the list, empty. */
  frame: string;
  /** What stood around that, if it was drawn with the list. The list's place in it is marked. */
  around?: string;
  template: string;
  rows: string[][];
}

/** Takes a list that the app has drawn out of the page. Each `pattern` of its children are one row, made like the first. */
export function takeDrawn(page: Page, selector: string, pattern = 1): Promise<Drawn> {
  return page.locator(selector).evaluate((list, length) => {
    const children = [...list.children];
    const rows = Array.from({ length: children.length / length }, (): string[] => []);
    const [template, ...others] = rows.map((values, index) => {
      // Every text and attribute becomes a binding, as they are in the app.
      const bind = (value: string) => `row[${values.push(value) - 1}]`;
      const write = (node: Node): string => {
        if (node instanceof Text) return `{{ ${bind(node.data)} }}`;
        if (!(node instanceof Element)) return '';
        const attributes = [...node.attributes].map(({ name, value }) => ` :${name}="${bind(value)}"`).join('');
        const rest = node.matches('input, img, br')
          ? ''
          : `${[...node.childNodes].map(write).join('')}</${node.localName}>`;
        return `<${node.localName}${attributes}>${rest}`;
      };
      return children
        .slice(index * length, (index + 1) * length)
        .map(write)
        .join('');
    });
    if (others.some((other) => other !== template)) throw new Error("The rows aren't made alike.");
    list.remove();
    const frame = (list.cloneNode() as Element).outerHTML;
    return { frame, template: `<template v-for="row in rows">${template}</template>`, rows };
  }, pattern);
}

/** How long plain Vue needs to read the template, and then to draw the list. */
export async function timePlainVue(page: Page, drawn: Drawn): Promise<{ compile: number; draw: number }> {
  await page.addScriptTag({ path: 'node_modules/vue/dist/vue.global.prod.js' });
  return page.evaluate(async ({ frame, around, template, rows }) => {
    const { compile, createApp } = (window as any).Vue;
    const [place] = $(frame).appendTo(document.body);
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

    const start = performance.now();
    const render = compile(template);
    const compiled = performance.now();
    if (around) $(around).appendTo(document.body).find('[data-list]').replaceWith(place);
    createApp({ render, data: () => ({ rows }) }).mount(place);
    place.getBoundingClientRect();
    return { compile: compiled - start, draw: performance.now() - compiled };
  }, drawn);
}
