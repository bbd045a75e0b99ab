// The one entry of all npm scripts. It may import nothing from node_modules before they are installed.
import { installPackages } from './install.js';

const command = process.argv[2] ?? '';
installPackages();
const commands = await import('./commands.js');
const run = Object.entries(commands).find(([name]) => name === command)?.[1];
if (!run) throw new Error(`Unknown command "${command}": use one of ${Object.keys(commands).join(', ')}`);
await run();
