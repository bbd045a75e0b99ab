import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openKit } from './support/kit';
import { drag } from './support/touch';

const box = (page: Page) => page.locator('.popover-base');

/** How far the box stands out of the window, on the side where that is most. */
const standsOut = (page: Page) =>
  box(page).evaluate((element) => {
    const { left, top, right, bottom } = element.getBoundingClientRect();
    return Math.max(-left, -top, right - innerWidth, bottom - innerHeight);
  });

test('a popover stays inside the window, at whatever edge its target is', async () => {
  const page = await openKit('Popovers', 'phone', (page) => page.setViewportSize({ width: 320, height: 568 }));
  for (const place of ['left: 0; top: 0', 'right: 0; top: 0', 'left: 0; bottom: 0', 'right: 0; bottom: 0'])
    for (const side of ['top', 'right', 'bottom', 'left'] as const) {
      await page.evaluate(
        ([place, side]) => {
          vrel.plugins.popover.destroyAll();
          $('.corner').remove();
          const corner = $(`<p class="corner" style="position: fixed; margin: 0; ${place}">i</p>`).appendTo('body');
          vrel.plugins.popover.container(corner, side, 'As many words as a panel usually holds, and some more.');
        },
        [place, side] as const,
      );
      await expect.poll(() => standsOut(page)).toBeLessThan(0);
    }
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320);
});

test('whatever opens from something lies above it', async () => {
  const page = await openKit('Popovers', 'desktop');
  const covered = await page.evaluate(async () => {
    const { ele, modal, plugins, popup } = vrel;
    const places: Record<string, (content: JQuery) => unknown> = {
      dialog: (content) => modal.new('', content),
      'lifted dialog': (content) => modal.new('', content, true, [], null, { zindex: 9999 }),
      'side panel': (content) => ele.menu.left(null, null, true).append(content),
      popover: (content) => plugins.popover.container($('#hostile'), 'bottom', content, '', 400),
    };
    const opened: Record<string, (field: JQuery) => JQuery | undefined> = {
      menu: (field) => plugins.rightClick.openMenu(field, [ele.btn('', 'Go')], undefined, true),
      calendar: (field) => field.trigger('click') && $('.datepicker-fixed'),
      question: () => popup.classic('Sure?', '', true),
      wait: () => modal.templates.please_wait(),
    };
    // A calendar closes when its field is out of sight, as in a panel that still slides in.
    const settled = async (part?: Element) => {
      await new Promise((done) => setTimeout(done, 50));
      const moving = $(part ?? [])
        .parents()
        .addBack()
        .get();
      await Promise.allSettled(moving.flatMap((one) => one.getAnimations()).map(({ finished }) => finished));
    };
    const covered: string[] = [];
    for (const [place, put] of Object.entries(places))
      for (const [name, open] of Object.entries(opened)) {
        const { container } = new vrel.form('', { day: { type: 'date', edit: 1 } }, {}, '', '', true);
        put(container);
        await settled(container[0]);
        const element = open(container.find('.datepicker'))?.[0];
        await settled(element);
        const { left, top, width, height } = element?.getBoundingClientRect() ?? new DOMRect();
        const [seen] = document
          .elementsFromPoint(left + width / 2, top + height / 2)
          .filter((one) => one.className !== 'invisible-prevent is-brief');
        if (!element?.contains(seen)) covered.push(`${name} in ${place}`);
        plugins.popover.destroyAll();
        ele.menu.closeAll();
        modal.closeAll();
      }
    return covered;
  });
  expect(covered).toEqual([]);
});

test('the popover in which a menu has opened stays in use', async () => {
  const page = await openKit('Popovers', 'desktop');
  await page.evaluate(() => {
    const { ele, plugins } = vrel;
    const button = ele.btn('', 'More');
    plugins.popover.container($('#hostile'), 'bottom', ele.div('', [$('<input>'), button]), '', 400);
    plugins.rightClick.openMenu(button, [ele.btn('', 'Go')], undefined, true);
  });
  const field = box(page).locator('input');
  await field.click();
  await page.keyboard.type('Half');
  expect(await field.inputValue()).toBe('Half');
  await page.mouse.click(5, 5);
  await expect.poll(() => box(page).count()).toBe(0);
});

test('a notice covers no menu, and a layer of a plug-in no side panel that opens from it', async () => {
  const page = await openKit('Popovers');
  await page.evaluate(() => {
    const { ele, plugins } = vrel;
    vrel.toast.new('New order', '', '', '', false);
    const openPanel = () => void ele.menu.left(null, null, true).append(ele.btn('', 'Settings'));
    const layer = ele.div('', ele.btn('', 'Open', openPanel)).css({ position: 'fixed', inset: 0, zIndex: 2000 });
    const low = { pageX: 100, pageY: innerHeight - 10 };
    plugins.rightClick.openMenu($('#hostile'), [ele.btn('', 'Go', () => layer.appendTo('body'))], low, true);
  });
  for (const name of ['Go', 'Open', 'Settings']) await page.getByText(name, { exact: true }).tap();
});

test('a hint runs nothing that was written into it', async () => {
  const dialogs: string[] = [];
  const page = await openKit('Popovers', 'desktop', async (page) =>
    page.on('dialog', (dialog) => dialogs.push(dialog.message()) && dialog.dismiss()),
  );
  await page.locator('#hostile').hover();
  await expect.poll(() => box(page).textContent()).toBe(' {{7*7}}');
  expect(await box(page).locator('[onerror]').count()).toBe(0);
  await page.mouse.move(0, 0);
  await expect.poll(() => box(page).count()).toBe(0);
  expect(dialogs).toEqual([]);
});

test('on a phone sheets and menus are pulled down to close them', async () => {
  const page = await openKit('Popovers');
  await page.evaluate(() => {
    vrel.modal.new('Sheet', 'Text', true, [], () => document.body.append('cancelled'));
  });
  await page.waitForTimeout(600);
  await drag(page, [200, 60], [200, 160], 600);
  await expect.poll(() => page.locator('.vrelModal').evaluate((sheet) => sheet.getBoundingClientRect().top)).toBe(24);
  await drag(page, [200, 60], [200, 500]);
  await expect.poll(() => page.locator('.vrelModal').count()).toBe(0);
  expect(await page.locator('body').textContent()).toContain('cancelled');

  await page.getByText('Menu', { exact: true }).tap();
  await page.waitForTimeout(600);
  const { x, y, height } = (await box(page).boundingBox()) ?? { x: 0, y: 0, height: 0 };
  await drag(page, [x + 50, y + 10], [x + 50, y + height - 10]);
  await expect.poll(() => box(page).count()).toBe(0);
});

test('a finger that scrolls a long text leaves its sheet; once a form is filled in, only the head pulls it down', async () => {
  const page = await openKit('Popovers');
  await page.evaluate(() => {
    const columns = { wishes: { type: 'textarea', edit: 1 }, late: { type: 'boolean', edit: 1 } };
    new vrel.form('Visit', columns, { wishes: 'Soup\n'.repeat(60) }, '', '', true).show();
  });
  const sheet = page.getByRole('dialog');
  const wishes = sheet.getByRole('textbox');
  await wishes.evaluate((text) => text.scrollTo(0, 100));
  await page.waitForTimeout(600);
  const { x = 0, y = 0 } = (await wishes.boundingBox()) ?? {};
  for (const _pull of [1, 2]) await drag(page, [x + 50, y + 10], [x + 50, y + 500]);
  await sheet.getByRole('switch').tap();
  await drag(page, [x + 50, y - 10], [x + 50, y + 500]);
  await page.waitForTimeout(600); // as long as a sheet would take to leave
  expect([await sheet.count(), await wishes.evaluate((text) => text.scrollTop)]).toEqual([1, 0]);
  await drag(page, [200, 50], [200, 500]);
  await expect.poll(() => sheet.count()).toBe(0);
});
