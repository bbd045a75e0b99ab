import type { Page } from 'playwright-core';

/**
 * Takes a list that the app has drawn out of the page, and tells how long plain Vue needs for the same markup. The list
 * repeats its first `pattern` children.
 */
export async function timePlainVue(page: Page, selector: string, pattern = 1): Promise<number> {
  await page.addScriptTag({ path: 'node_modules/vue/dist/vue.global.prod.js' });
  return page.locator(selector).evaluate(async (list, length) => {
    // Every text and attribute becomes a binding, as they are in the app.
    const values: string[] = [];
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
    const template = `<template v-for="row in rows">${[...list.children].slice(0, length).map(write).join('')}</template>`;
    const rows = Array.from({ length: list.children.length / length }, () => [...values]);
    const place = list.cloneNode() as Element;
    list.replaceWith(place);
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

    const start = performance.now();
    (window as any).Vue.createApp({ template, data: () => ({ rows }) }).mount(place);
    place.getBoundingClientRect();
    return performance.now() - start;
  }, pattern);
}
