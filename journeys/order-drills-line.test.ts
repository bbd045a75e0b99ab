import { expect, test } from 'vitest';
import { type Drill, type Guest, LAST, meets, runDrill, SEND, THANKS } from './support/drills';

/** The browser tries a few times by itself before it gives up. */
const FOR_GOOD = 9;

const NO_LINE = 'Failed The connection to the internet has been dropped';
const HELD_BACK = 'So that you don’t get it twice, nothing was sent';

/** The send fails, and so does the question whether it has arrived. Returns what mends the line. */
async function losesLine(guest: Guest, drop: 'before' | 'after') {
  const mend = await guest.cut(LAST);
  const mendSend = drop === 'before' && (await guest.cut(SEND));
  if (drop === 'after') await guest.fault(SEND, { drop, times: FOR_GOOD });
  await guest.order();
  await guest.reads(NO_LINE);
  await guest.dismiss();
  if (mendSend) await mendSend();
  return mend;
}

const DRILLS: Drill[] = [
  ['the line is cut once after the work', 1, THANKS, meets({ drop: 'after' })],
  ['the line stays cut after the work', 1, THANKS, meets({ drop: 'after', times: FOR_GOOD })],
  [
    'the line is cut once before the work',
    1,
    THANKS,
    async (guest) => {
      await meets({ drop: 'before' })(guest);
      // Whether the browser tries again by itself depends on the connection that it took.
      await expect.poll(guest.told).not.toBe('');
      if (await guest.arrived()) return;
      await guest.reads(NO_LINE);
      await guest.dismiss();
      await guest.finishAgain();
    },
  ],
  ['the line stays cut before the work', 0, NO_LINE, meets({ drop: 'before', times: FOR_GOOD })],
  ['the platform fails', 0, 'Internal Server Error', meets({ status: 500 })],
  [
    'the answer takes 70 seconds',
    1,
    THANKS,
    async (guest) => {
      await meets({ delay: 70_000 })(guest);
      await expect.poll(guest.arrived).toBe(1);
      await guest.page.clock.fastForward(60_000);
      expect([await guest.top.innerText(), await guest.told()]).toEqual([expect.stringContaining('Sending order'), '']);
      await guest.page.clock.fastForward(6000);
    },
  ],
  [
    'the line is still dead when the app asks, and the order is in the kitchen',
    1,
    THANKS,
    async (guest) => {
      const mend = await losesLine(guest, 'after');
      const sends = (await guest.asked(SEND)).length;
      await guest.finishAgain();
      await guest.reads(HELD_BACK);
      await guest.dismiss();
      await mend();
      await guest.finishAgain();
      await guest.reads(THANKS);
      expect(await guest.asked(SEND)).toHaveLength(sends);
    },
  ],
  [
    'the line is still dead when the app asks, and the order is not',
    1,
    THANKS,
    async (guest) => {
      const mend = await losesLine(guest, 'before');
      await mend();
      expect(await guest.arrived()).toBe(0);
      await guest.finishAgain();
    },
  ],
  [
    'nobody can say for five minutes whether it has arrived',
    1,
    THANKS,
    async (guest) => {
      await losesLine(guest, 'before');
      await guest.page.clock.fastForward('05:00');
      await guest.finishAgain();
      await guest.reads('If you order again, you may get both');
      await guest.popup.getByRole('button', { name: 'Order again' }).click();
    },
  ],
];

test.each(DRILLS)('%s: %i in the kitchen', { timeout: 90_000 }, runDrill);
