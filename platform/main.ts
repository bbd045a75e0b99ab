import { startPlatform } from './platform';

const { port } = await startPlatform({ port: 8100, isDevelopment: process.argv.includes('--dev') });
console.log(`Open http://demo.localhost:${port}/`);
