/*
 * Opens dialogs and questions on a kit page and leaves them by keyboard, mouse, touch and script.
 * Callbacks in the page write words into an output element, and the tests compare that text with
 * the titles of the dialogs still standing. Several tests press twice at one point, where the
 * second press must not reach what the first has uncovered or opened. The last one measures
 * opening time and compares the browser's node and listener counts before and after many dialogs.
 */
import { expect, test } from 'vitest';
import { openKit } from './support/kit';

test('a question is answered by a fresh Enter, not by the one that asked it', async () => {
  const page = await openKit('Dialogs', 'desktop');
  await page.evaluate(() => {
    const answers = $('<output>');
    const ask = () => {
      answers.append('asked ');
      vrel.popup.classic('Sure?', '', true, [vrel.ele.btn('', 'Yes', () => void answers.append('yes '))]);
    };
    $('#content').prepend($('<button id="ask">').on('click', ask), answers);
  });
  const answers = () => page.textContent('output');
  await page.focus('#ask');
  await page.keyboard.down('Enter');
  // A second down without an up in between is sent as a key repeat, as when a finger rests on the
  // key. It reaches the question that the first one opened and must not answer it.
  await page.keyboard.down('Enter'); // held
  await page.keyboard.up('Enter');
  expect(await answers()).toBe('asked ');
  await page.keyboard.press('Enter');
  expect(await answers()).toBe('asked yes ');
  await page.keyboard.press('Enter'); // the button has the focus again
  expect(await answers()).toBe('asked yes asked ');
});

test.each(['phone', 'desktop'] as const)(
  'on a %s three stacked dialogs leave in every way, and each tells its owner',
  async (screen) => {
    const page = await openKit('Dialogs', screen);
    const top = page.locator('.vrelModal[aria-hidden=false]');
    // Compares the titles of the dialogs not hidden from assistive technology. Even with three
    // open that is one title, the topmost, and a call without titles waits until none is left.
    const shows = (...titles: string[]) => expect.poll(() => top.locator('h2').allTextContents()).toEqual(titles);
    const told = () => page.textContent('output');
    const openThree = async () => {
      await page.evaluate(() => {
        // The output is emptied and used again, so the second round starts without the words of
        // the first.
        const owner = $('output').length ? $('output').empty() : $('<output>').prependTo('#content');
        for (const name of ['one', 'two', 'three']) {
          // The button refers to a dialog that is declared one line later. That works because the
          // callback runs on a click, when the constant has long been set.
          const save = vrel.ele.btn('button-green', 'Save', () => vrel.modal.close(dialog, true));
          const dialog = vrel.modal.new(name, 'Text', true, [save], () => void owner.append(`${name} `));
        }
      });
      await shows('three');
    };

    await openThree();
    const left = async (button: string) => (await top.getByText(button).boundingBox())?.x ?? 0;
    expect(await left('Cancel')).toBeLessThan(await left('Save'));
    await top.getByLabel('Close').click();
    await shows('two');
    await top.getByText('Cancel').click();
    await shows('one');
    // A raw mouse click doesn't wait for anything to get out of its way, so this element has to be
    // gone before the click beside the dialog.
    await page.locator('.invisible-prevent').waitFor({ state: 'detached' });
    await page.mouse.click(10, 10); // beside it
    await shows();
    expect(await told()).toBe('three two one ');

    await openThree();
    await top.getByText('Save').click();
    await shows('two');
    await page.evaluate(() => vrel.modal.closeLast());
    await shows('one');
    await page.evaluate(() => vrel.modal.closeAll());
    // Of the second round the owner hears one name. Closing with true, as Save does, and closing
    // all tell it nothing, while closing the last one tells it "two". Leftover overlays would show
    // in the count.
    expect([await told(), await page.locator('.vrelModal, .vrelModal-overlay').count()]).toEqual(['two ', 0]);
  },
);

test('a double tap that closes a dialog presses nothing in the one below', async () => {
  const page = await openKit('Dialogs', 'phone');
  await page.evaluate(() => {
    for (const name of ['Below', 'Top']) {
      const save = vrel.ele.btn('button-green', 'Save', () => dialog.close());
      const dialog = vrel.modal.new(name, '', true, [save]);
    }
  });
  const top = page.locator('.vrelModal[aria-hidden=false]');
  // A trial click waits until the button is visible, stable and able to receive the press, but
  // doesn't press. Measured earlier, the position could be one from the middle of a movement.
  await top.getByText('Save').click({ trial: true }); // once it has come to rest
  const { x = 0, y = 0 } = (await top.getByText('Save').boundingBox()) ?? {};
  await page.touchscreen.tap(x + 20, y + 20);
  await page.waitForTimeout(100);
  // The second tap goes to the same coordinates, whatever lies there by now. If it pressed the
  // Save of the lower dialog, that one would close too and the list of titles would be empty.
  await page.touchscreen.tap(x + 20, y + 20);
  await page.locator('.vrelModal', { hasText: 'Top' }).waitFor({ state: 'detached' });
  expect(await top.locator('h2').allTextContents()).toEqual(['Below']);
});

test('a double click leaves the dialog open that it has opened, and presses nothing below one that it closes', async () => {
  const page = await openKit('Dialogs', 'desktop');
  const dialogs = page.locator('.vrelModal');
  await page.getByRole('button', { name: 'Article' }).dblclick();
  // One means two things here: the second click neither opened the article again nor closed the
  // dialog it had just opened.
  expect(await dialogs.count()).toBe(1);

  await page.evaluate(() => {
    for (const name of ['Below', 'Top']) vrel.modal.new(name, '', true);
  });
  await dialogs.last().getByLabel('Close').dblclick();
  // Three were open, the article, Below and Top. Two left means that the second click didn't close
  // Below after Top had gone.
  expect(await dialogs.count()).toBe(2);
});

test('a double tap that opens a dialog leaves it open', async () => {
  const page = await openKit('Dialogs', 'phone');
  await page.evaluate(() => {
    const open = vrel.ele.btn('button-green', 'Open', () => void vrel.modal.new('Short', 'One line', true));
    open.css({ position: 'fixed', top: 20, left: 20 }).appendTo(document.body);
  });
  const { x = 0, y = 0 } = (await page.getByText('Open', { exact: true }).last().boundingBox()) ?? {};
  // The taps follow each other without a pause, so the second may land while the dialog is still
  // appearing.
  for (const _tap of [1, 2]) await page.touchscreen.tap(x + 20, y + 20);
  await page.waitForTimeout(600); // as long as a dialog would take to leave
  expect(await page.locator('.vrelModal h2').allTextContents()).toEqual(['Short']);
});

test('dialogs open within a frame and leave nothing behind', async () => {
  const page = await openKit('Dialogs', 'phone');
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');

  await page.evaluate(() => {
    // Counts the timers that are still to run.
    const running = new Set<unknown>();
    const { setTimeout, setInterval, clearTimeout, clearInterval } = window;
    // Wraps a clearing function so that a cancelled timer also leaves the set. Without this, the
    // wait for an empty set would never end after the first cancelled timer.
    const forget = (stop: (timer?: number) => void) => (timer?: number) => {
      running.delete(timer);
      stop.call(window, timer);
    };
    Object.assign(window, {
      running,
      setTimeout: (work: () => void, ...rest: [number]) => {
        // The timer leaves the set before its work runs. Work that throws therefore leaves no
        // entry behind, and work that sets a new timer adds that one on its own.
        const timer = setTimeout.call(window, () => [running.delete(timer), work()], ...rest);
        running.add(timer);
        return timer;
      },
      setInterval: (...details: [() => void, number]) => {
        const timer = setInterval.call(window, ...details);
        running.add(timer);
        return timer;
      },
      clearTimeout: forget(clearTimeout),
      clearInterval: forget(clearInterval),
    });
  });

  const open = (times: number) =>
    page.evaluate((times) => {
      const durations = Array.from({ length: times }, (_, index) => {
        const start = performance.now();
        // The field brings a listener of its own, so a dialog that stays in memory shows in the
        // listener count as well as in the nodes.
        const form = $('<input>').on('input', () => {});
        const dialog = vrel.modal.new(`Dialog ${index}`, form, true, [vrel.ele.btn('button-green', 'Save')]);
        dialog[0].getBoundingClientRect(); // until the browser has laid it out
        const duration = performance.now() - start;
        // Closes in stacks of three, after index 2, 5, 8 and so on. Of 200 dialogs the last two,
        // 198 and 199, are left to the call after the loop.
        if (index % 3 === 2) vrel.modal.close($('.vrelModal'));
        return duration;
      });
      vrel.modal.close($('.vrelModal'));
      return Math.min(...durations); // what it takes when the machine has nothing else to do
    }, times);

  const left = async () => {
    // Counting has to wait for the last dialog and the last timer, since a pending timer can still
    // hold on to elements. The garbage collection that follows removes what nothing refers to any
    // more.
    await page.waitForFunction('!$(".vrelModal").length && !running.size');
    await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    const counts = Object.fromEntries(metrics.map(({ name, value }) => [name, value]));
    return { nodes: counts.Nodes, listeners: counts.JSEventListeners };
  };

  // A first round of nine lets whatever is made once and then kept come into being before the
  // baseline is taken. Otherwise it would look like a leak of the 200.
  await open(9);
  const before = await left();
  expect(await open(200)).toBeLessThan(16);
  expect(await left()).toEqual(before);
});
