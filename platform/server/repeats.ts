import { createHash } from 'node:crypto';
import type { Call } from './call';
import { callerOf } from './caller';

export interface Done {
  /** In milliseconds. */
  time: number;
  result: Promise<unknown>;
}

const MEMORY = 5 * 60 * 1000;

/**
 * A client that got no answer asks again, though the work may be done already. It then gets the first answer, and nothing
 * happens twice, also when it has logged in anew meanwhile. Work that failed is done anew.
 */
export function onlyOnce(call: Call, work: () => Promise<unknown>): Promise<unknown> {
  const { done } = call.state;
  const device = call.headers['x-kesto-bp'];
  if (!device) return work();
  const key = fingerprint(call, device);
  const known = done.get(key);
  const isRepeat = call.form.has('retryAmount');
  if (isRepeat && known && Date.now() - known.time < MEMORY) {
    callerOf(call); // the answer is only for those who could ask for the work
    return known.result;
  }
  forgetOld(done);
  const result = work();
  done.delete(key); // so that the oldest stands first
  done.set(key, { time: Date.now(), result });
  result.catch(() => {
    done.delete(key);
    // What an earlier attempt has done is done all the same.
    known?.result.then(
      () => done.set(key, known),
      () => {},
    );
  });
  return result;
}

function fingerprint({ host, path, form }: Call, device: unknown): string {
  const { retryAmount, ...fields } = form.fields;
  return createHash('sha256')
    .update(JSON.stringify([device, host, path, fields]))
    .digest('base64');
}

function forgetOld(done: Map<string, Done>): void {
  for (const [key, { time }] of done) {
    if (Date.now() - time < MEMORY) return;
    done.delete(key);
  }
}
