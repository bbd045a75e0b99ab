import type { Locator, Page } from 'playwright-core';
import type { askServers } from './ask-servers';
import { skipSlides, visitApp } from './guest';
import { openStation } from './station';

type Servers = ReturnType<typeof askServers>;

/** Staff have a page for the demo's tools. The samples for developers among them are nothing for guests, who have no button. */
export async function openTools(page: Page): Promise<void> {
  if (page.url().includes('station')) return page.getByText('Tools', { exact: true }).first().click();
  await page.evaluate(() => {
    const content = vrel.ele.div();
    vrel.modal.new('Tools', content, true, [], null, { width: 800, no_cancel_button: true });
    vrel.custom_modules.views.init('4', '400', null, content);
  });
}

/** A guest on a phone, or staff at a desk, has opened the demo's module with a button for every type of flow. */
export async function openSampler(who: 'guest' | 'staff') {
  const visit =
    who === 'guest' ? await visitApp({ before: skipSlides, isCalm: true }) : await openStation({ user: 'desk' });
  const { page, servers, failures } = visit;
  page.on('console', (message) => {
    if (message.text().startsWith('The flow')) failures.push(message.text());
  });
  const enter = async (): Promise<void> => {
    await openTools(page);
    await page.getByText('Workflow sampler').click();
    await page.getByText('Albatros').waitFor();
  };
  const walkIn = async (): Promise<void> => {
    if ('open' in visit) for (const name of ['Experiences', 'Spa']) await visit.open(name);
    await enter();
  };
  await walkIn();
  return { page, servers, failures, enter, walkIn, ...actionsOn(page, servers) };
}

function actionsOn(page: Page, servers: Servers) {
  const dialog = (words: string) => page.getByRole('dialog').filter({ hasText: words }).last();
  const press = (name: string | RegExp, within: Locator | Page = page) =>
    within.getByRole('button', { name }).last().click();
  return {
    dialog,
    press,
    /** Presses the sampler's button for a type of flow, or for the spa's workflow of that number. */
    play: (name: string, within: Locator | Page = page) => within.locator(`[data-id="play-${name}"]`).click(),
    /** Waits for a popup with these words, and answers it. */
    async answer(words: string, button = 'OK'): Promise<void> {
      const popup = page.locator('.popup-classic').filter({ hasText: words });
      await press(button, popup);
      await popup.waitFor({ state: 'detached' });
    },
    /** Signs the document of the open dialog, which must not take the empty pad that is offered first. */
    async sign(): Promise<void> {
      const signing = page.locator('.kesto-module-signature');
      await press('Accept & Sign', signing);
      const pad = signing.locator('canvas');
      await pad.hover({ position: { x: 30, y: 90 } });
      await signing.getByRole('button', { name: 'Confirm' }).dispatchEvent('click');
      await page.mouse.down();
      await pad.hover({ position: { x: 120, y: 40 } });
      await page.mouse.up();
      await press('Confirm', signing);
      await signing.waitFor({ state: 'detached' });
    },
    /** One column of what the servers hold of a module. */
    async stored(moduleId: number, column: string): Promise<unknown[]> {
      const name = `_custom_module_${moduleId}`;
      const { body } = await servers.post('api/Content/Get', { data: [name] });
      return Object.values<any>(body[name][0]).map((row) => row[`${name}_${column}`]);
    },
    /** The document that the servers make of the work. */
    async documentOf(work: () => Promise<unknown>): Promise<string> {
      const [reply] = await Promise.all([
        page.waitForResponse(async (one) => one.url().includes('WorkflowGateway') && /"file"/.test(await one.text())),
        work(),
      ]);
      const [, address] = /"file":"([^"]+)"/.exec(await reply.text()) ?? [];
      return (await fetch(address)).text();
    },
  };
}
