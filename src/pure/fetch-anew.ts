/**
 * Fetches past the browser's cache, and puts there what comes. A file whose address holds its digest is kept for ever,
 * also when something else has come once: an older file in the middle of an update, or the login page of a hotel.
 */
export async function fetchAnew(address: string, timeout = 5000): Promise<Uint8Array<ArrayBuffer>> {
  const controller = new AbortController();
  setTimeout(() => controller.abort(), timeout);
  const reply = await fetch(address, { cache: 'reload', signal: controller.signal });
  if (!reply.ok) throw new Error(`${address}: ${reply.status}`);
  return new Uint8Array(await reply.arrayBuffer());
}
