import { createHash } from 'node:crypto';
import type { Call } from './call';

export interface Done {
  /** In milliseconds. */
  time: number;
  result: Promise<unknown>;
}

const MEMORY = 5 * 60 * 1000;

/**
 * A client that got no answer asks again, though the work may be done already. It then gets the first answer, and nothing
 * happens twice. Work that failed is done anew.
 */
export function onlyOnce(call: Call, work: () => Promise<unknown>): Promise<unknown> {
  const { done } = call.state;
  const device = call.headers['x-kesto-bp'];
  if (!device) return work();
  const key = fingerprint(call, device);
  const known = done.get(key);
  const isRepeat = call.form.has('retryAmount');
  if (isRepeat && known && Date.now() - known.time < MEMORY) return known.result;
  forgetOld(done);
  const result = work();
  done.delete(key); // so that the oldest stands first
  done.set(key, { time: Date.now(), result });
  result.catch(() => done.delete(key));
  return result;
}

function fingerprint({ host, path, headers, form }: Call, device: unknown): string {
  const { retryAmount, ...fields } = form.fields;
  const sender = [device, headers.authorization, headers['x-kesto-token1']];
  return createHash('sha256')
    .update(JSON.stringify([sender, host, path, fields]))
    .digest('base64');
}

function forgetOld(done: Map<string, Done>): void {
  for (const [key, { time }] of done) {
    if (Date.now() - time < MEMORY) return;
    done.delete(key);
  }
}
