import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { startJourney } from './support/open-app';

/** Dialogs get slow when hundreds lie on each other. */
const AT_ONCE = 12;

declare const kitForms: ConstructorParameters<typeof vrel.form>[];
declare const runningTimers: Set<number>;
/** Each dialog that was closed, with the types of its fields. */
declare const closedDialogs: [types: string, dialog: { deref(): unknown }][];

test('opening, using and closing the forms of the kit leaves no element, listener or timer behind', async () => {
  const { page, failures, settle } = await openForms();
  const { number, types } = await page.evaluate(takeForms);
  expect(types).toEqual(expect.arrayContaining(['text', 'date', 'address', 'ace']));

  const round = async (isPatient: boolean) => {
    for (let first = 0; first < number; first += AT_ONCE) {
      await page.evaluate(useForms, [first, first + AT_ONCE]);
      if (isPatient) await settle(1000);
      await page.evaluate(closeDialogs);
    }
    await settle(1000);
    await page.clock.fastForward('10:00');
    await settle(2000);
    return { closed: await page.evaluate(() => closedDialogs.length), left: await count(page) };
  };
  // The first round closes while scripts and pictures are on their way, the second makes what a page needs only once.
  await round(false);
  const second = await round(true);
  const third = await round(true);
  expect(third.left).toEqual(second.left);

  // Whoever holds on to one element holds its whole dialog. The newest may still be somebody's "last one".
  await page.requestGC();
  const held = await page.evaluate(
    (number) => closedDialogs.slice(0, number).flatMap(([types, dialog]) => (dialog.deref() ? [types] : [])),
    second.closed,
  );
  expect(held).toEqual([]);
  expect(failures).toEqual([]);
}, 180_000);

async function openForms() {
  const { page, origin, platform, failures } = await startJourney({ screen: 'desktop' });
  const requests = new Set<object>();
  page.on('request', (request) => requests.add(request));
  page.on('requestfinished', (request) => requests.delete(request));
  page.on('requestfailed', (request) => requests.delete(request));
  const kit = await (await fetch(`http://localhost:${platform.port}/kit/kit.js`)).text();
  await page.route('**/kit/kit.js', (route) =>
    route.fulfill({ body: `(${countTimers})();(${noteForms})();(${stayInPage})();${kit}` }),
  );
  await page.route(/^https:/, (route) => route.abort());
  await page.clock.install();
  await page.goto(`${origin}/kit/kit.html?section=Forms,Form fields,Pictures`);

  /** Waits for the servers, and then lets time pass. */
  const settle = async (time: number): Promise<void> => {
    await expect.poll(() => requests.size, { timeout: 30_000 }).toBe(0);
    await page.clock.runFor(time);
  };
  return { page, failures, settle };
}

function countTimers(): void {
  const running = new Set<number>();
  const { setTimeout: once, setInterval: often, clearTimeout: clearOnce, clearInterval: clearOften } = window as any;
  const start = (timer: typeof once) => (run: () => void, pause: number) => {
    const id = timer(() => {
      if (timer === once) running.delete(id);
      run();
    }, pause);
    running.add(id);
    return id;
  };
  const stop = (clear: typeof clearOnce) => (id: number) => running.delete(id) && clear(id);
  Object.assign(window, { setTimeout: start(once), clearTimeout: stop(clearOnce), runningTimers: running });
  Object.assign(window, { setInterval: start(often), clearInterval: stop(clearOften) });
}

/** Keeps what each form of the kit is made of, so that a new field is tested as soon as the kit shows it. */
function noteForms(): void {
  const forms: unknown[] = [];
  const construct = (Form: any, made: unknown[]) => {
    forms.push(made);
    return new Form(...made);
  };
  Object.assign(window, { kitForms: forms, closedDialogs: [] });
  Object.assign(vrel, { form: new Proxy(vrel.form, { construct }) });
}

/** Other windows and the browser's dialog for files would hold on to whoever has opened them. */
function stayInPage(): void {
  window.open = () => null;
  addEventListener('click', (event) => $(event.target ?? []).is('[type="file"]') && event.preventDefault(), true);
}

/** Some forms are only made at a press. Then the kit goes. */
function takeForms(): { number: number; types: string[] } {
  $('.kit section').has('.vrel-form-block').find('.kit-row > .kesto-btn').trigger('click');
  const types = Array.from($('.vrel-form-block'), (block) => block.dataset.type ?? '');
  vrel.modal.closeAll(true);
  $('.kit').remove();
  return { number: kitForms.length, types };
}

/** Opens some, types into each control and presses the buttons of each field. What that opens stays open. */
function useForms([from, to]: number[]): void {
  for (const [title, columns, record, groups, , isEdit, options] of kitForms.slice(from, to)) {
    const form = new vrel.form(title, columns, record, groups, null, isEdit, { ...options });
    form.show();
    const controls = Array.from(form.container.find('.vrel-form-block'), (block) =>
      // Of hundreds of tiles, the first ones do all that the others do.
      $(block).find('input, textarea, [role="button"]').get().slice(0, 30),
    );
    for (const control of new Set(controls.flat())) {
      if (!control.isConnected) continue;
      control.focus();
      control.click();
      if (!control.matches('[type="text"], [type="search"], textarea')) continue;
      (control as HTMLInputElement).value += 'e';
      for (const type of ['input', 'keyup']) control.dispatchEvent(new Event(type, { bubbles: true }));
    }
  }
}

function closeDialogs(): void {
  for (const popup of $('.popup-classic')) vrel.popup.close($(popup));
  for (const dialog of $('.vrelModal').get().reverse()) {
    const types = Array.from($(dialog).find('.vrel-form-block'), (block) => block.dataset.type);
    closedDialogs.push([types.join() || String(dialog.textContent), new (window as any).WeakRef(dialog)]);
    vrel.modal.close($(dialog));
  }
}

async function count(page: Page) {
  const browser = await page.context().newCDPSession(page);
  const listeners: string[] = [];
  for (const expression of ['window', 'document', 'document.body']) {
    const { objectId = '' } = (await browser.send('Runtime.evaluate', { expression })).result;
    const found = await browser.send('DOMDebugger.getEventListeners', { objectId });
    listeners.push(...found.listeners.map(({ type }) => `${expression} ${type}`));
  }
  await browser.detach();
  const inPage = await page.evaluate(() => ({
    elements: Array.from(document.querySelectorAll('*'), (element) => element.localName),
    // Those of `$` share one listener.
    handlers: [window, document, document.body].flatMap((target) =>
      Object.values<any[]>(($ as any)._data(target, 'events') ?? {}).flatMap((list) => list.map(({ type }) => type)),
    ),
    timers: runningTimers.size,
  }));
  return { listeners: listeners.sort(), ...inPage };
}
