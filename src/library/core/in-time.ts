/** Three seconds, counted in steps: the time in which the page itself stands still is not the database's fault. */
const STEPS = 12;
const STEP = 250;

let overdue = 0;

export const isDatabaseLate = (): boolean => overdue > 0;

/**
 * Waits for the browser's database, which may never answer, and tells whether it did. The time is paid once: while
 * any answer is overdue, nobody waits for another.
 */
export function inTime(answer: Promise<unknown>): Promise<boolean> {
  const answered = answer.catch(() => {});
  if (overdue) return Promise.resolve(false);
  return new Promise((resolve) => {
    let steps = 0;
    const timer = setInterval(() => {
      if (++steps < STEPS && !overdue) return;
      clearInterval(timer);
      overdue++;
      answered.then(() => overdue--);
      resolve(false);
    }, STEP);
    answered.then(() => {
      clearInterval(timer);
      resolve(true);
    });
  });
}
