import { startPlatform } from './platform';

const [port = 8100, mode] = process.argv.slice(2);
await startPlatform({ port: Number(port), hostedPort: Number(port) + 1, isDevelopment: mode === '--dev' });
console.log(`Open http://demo.localhost:${port}/`);
