import { defineConfig } from 'vitest/config';
import { deferredNames } from './build/deferred.js';
import { deferredMembers } from './build/members.js';

/** In a simulated page the client must be its browser build; by itself the runner picks the one for Node. */
const client = (path: string) => `${import.meta.dirname}/node_modules/@firebase/${path}`;
const CLIENT_ALIASES = [
  { find: /^@firebase\/auth$/, replacement: client('auth/dist/esm/index.js') },
  { find: /^@firebase\/auth\/internal$/, replacement: client('auth/dist/esm/internal.js') },
  { find: /^@firebase\/storage$/, replacement: client('storage/dist/index.esm.js') },
];

const DIGESTS = Object.fromEntries((await deferredNames()).map((name) => [name, '']));

export default defineConfig({
  test: {
    isolate: false,
    pool: 'threads',
    silent: 'passed-only',
    projects: [
      {
        extends: true,
        define: {
          __VERSION__: '"8.1.413"',
          __DEFERRED__: JSON.stringify(DIGESTS),
          __MEMBERS__: JSON.stringify(await deferredMembers()),
        },
        resolve: { alias: CLIENT_ALIASES },
        test: {
          name: 'unit',
          include: ['src/**/*.test.ts', 'platform/plugins/**/*.test.ts'],
          environment: 'jsdom',
          environmentOptions: { jsdom: { url: 'http://demo.localhost:8100/' } },
          setupFiles: ['journeys/support/unit/fresh-page.ts'],
          testTimeout: 20_000, // long lists take seconds in a simulated page on a busy machine
          server: { deps: { inline: [/firebase/, /idb-keyval/] } },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['journeys/**/*.test.ts', 'build/*.test.ts', 'platform/**/*.test.ts'],
          exclude: ['platform/plugins/**'],
          environment: 'node',
          testTimeout: 60_000, // some drive two browsers while all cores are busy
          expect: { poll: { timeout: 10_000 } },
        },
      },
    ],
  },
});
