import { lazyMember } from '../pure/lazy-member';
import { deferredScripts } from './core/deferred-scripts';
import { auth } from './identity/auth';

/** Plug-ins may call anything at any moment: each deferred member is in its place, and its first use brings the script. */
export function addDeferredMembers(): void {
  for (const script of ['deferred', 'tools'] as const) for (const name of __MEMBERS__[script]) addMember(script, name);
}

function addMember(script: 'deferred' | 'tools', name: string): void {
  const path = name.split('.');
  const last = path.pop() as string;
  const owner = path.reduce((object: any, key) => (object[key] ??= {}), window);
  const take = (): unknown => (deferredScripts.now(script).members as Record<string, unknown>)[name];
  // The bars follow `auth`, and read all that it lists when they are first drawn.
  lazyMember(owner, last, take, owner !== auth);
}
