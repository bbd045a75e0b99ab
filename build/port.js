import { createServer } from 'node:net';

/** A port that is free, and the next one with it. Another program, or a second copy of this one, may have the usual. */
export async function findPort(port = 8100) {
  while (!((await isFree(port)) && (await isFree(port + 1)))) port += 10;
  return port;
}

/**
 * @param {number} port
 * @returns {Promise<boolean>}
 */
function isFree(port) {
  return new Promise((answer) => {
    const probe = createServer().once('error', () => answer(false));
    probe.listen(port, '127.0.0.1', () => probe.close(() => answer(true)));
  });
}
