import { createServer } from 'node:net';
import { startPlatform } from './platform';

/** Another program, or a second copy of this one, may have the usual ports. */
let port = 8100;
while (!((await isFree(port)) && (await isFree(port + 1)))) port += 10;
await startPlatform({ port, hostedPort: port + 1, isDevelopment: process.argv.includes('--dev') });
console.log(`Open http://demo.localhost:${port}/`);

function isFree(wanted: number): Promise<boolean> {
  return new Promise((answer) => {
    const probe = createServer().once('error', () => answer(false));
    probe.listen(wanted, '127.0.0.1', () => probe.close(() => answer(true)));
  });
}
