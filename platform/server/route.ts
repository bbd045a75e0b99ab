import type { Call } from './call';

/** Which of the played servers owns an address. They share one port, so only the path tells them apart. */
export type Base = 'MAIN' | 'CLOUD' | 'OUTSIDE' | 'SWITCH';

/** Answers with a record, which is sent as JSON, with a `Reply`, or with nothing; or promises one of them. */
export type Handler = (call: Call) => unknown;

/** In a path "*" is one part and "**" the rest; `call.matched` holds what stood there. The first route that fits wins. */
export type Route = [method: 'GET' | 'POST' | 'DELETE', base: Base, path: string, handler: Handler];

/** The cloud host and the main servers both answer this, each below a path of its own. */
export const onBoth = (target: string, handler: Handler): Route[] => [
  ['POST', 'CLOUD', `api/${target}`, handler],
  ['POST', 'MAIN', `api/v4/${target}`, handler],
];

export function findRoute(routes: Route[], method: string, path: string): { route: Route; matched: string[] } | null {
  for (const route of routes) {
    const match = route[0] === method && patternOf(route[2]).exec(path);
    if (match) return { route, matched: match.slice(1) };
  }
  return null;
}

const patterns = new Map<string, RegExp>();

function patternOf(path: string): RegExp {
  let pattern = patterns.get(path);
  if (!pattern) {
    const source = path.replace(/[.+?$]/g, '\\$&').replace(/\*\*?/g, (stars) => (stars === '*' ? '([^/]*)' : '(.*)'));
    pattern = new RegExp(`^${source}$`, 's');
    patterns.set(path, pattern);
  }
  return pattern;
}
