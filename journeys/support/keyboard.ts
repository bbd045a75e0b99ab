import type { Page } from 'playwright-core';

/** No screen has more to pass on the way. */
const FAR = 60;

/** What somebody does who has no pointer. */
export function keyboardOf(page: Page) {
  const focused = page.locator(':focus');
  /** Between its last control and its first the page itself has its turn. */
  const nameOf = async () => {
    if (!(await focused.count())) return 'the page';
    // It may be drawn anew at this very moment.
    return (await focused.ariaSnapshot({ timeout: 1000 }).catch(() => 'what has gone')).split('\n')[0];
  };
  let hasPressed = false;
  /** Goes on to what has this name. */
  const reach = async (name: string): Promise<void> => {
    // What was pressed last may have gone, but the focus must not go with it.
    if (hasPressed) await focused.waitFor({ timeout: 5000 });
    const passed: string[] = [];
    while (!passed.at(-1)?.includes(`"${name}`)) {
      if (passed.length > FAR) throw new Error(`No way to "${name}" past ${passed.join(', ')}`);
      await page.keyboard.press('Tab');
      passed.push(await nameOf());
    }
    hasPressed = true;
  };
  return {
    /** Passes so many controls, and names those that something lies over. */
    async covered(key: 'Tab' | 'Shift+Tab', controls: number): Promise<string[]> {
      const found: string[] = [];
      for (let passed = 0; passed < controls; passed++) {
        await page.keyboard.press(key);
        if (await page.evaluate(isFocusCovered)) found.push(await nameOf());
      }
      return found;
    },
    async press(name: string): Promise<void> {
      await reach(name);
      await page.keyboard.press('Enter');
    },
    async fill(name: string, words: string): Promise<void> {
      await reach(name);
      await page.keyboard.type(words);
    },
  };
}

function isFocusCovered(): boolean {
  const { activeElement: element, body } = document;
  if (!element || element === body) return false;
  const { left, top, width, height } = element.getBoundingClientRect();
  const seen = document.elementFromPoint(left + width / 2, top + height / 2);
  return !element.contains(seen) && !seen?.contains(element);
}
