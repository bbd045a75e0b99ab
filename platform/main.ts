import { startPlatform } from './platform';

const { port } = await startPlatform({ port: 8100, hostedPort: 8101, isDevelopment: process.argv.includes('--dev') });
console.log(`Open http://demo.localhost:${port}/`);
