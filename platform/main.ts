import { parseArgs } from 'node:util';
import { startPlatform } from './platform';

const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: { at: { type: 'string' }, dev: { type: 'boolean' } },
});
const port = Number(positionals[0] ?? 8100);
const at = values.at && new Date(values.at).toISOString(); // what is no time ends here
await startPlatform({ port, hostedPort: port + 1, at, isDevelopment: values.dev });
console.log(`Open http://demo.localhost:${port}/`);
