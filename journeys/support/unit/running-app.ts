import { vi } from 'vitest';

/** An app that runs while nobody is signed in. What it shows when requests fail is recorded. */
export function runningApp() {
  Object.assign(globalThis, {
    fqdn: 'demo.vrelhaven.example',
    pApi_fqdn: 'member.vrelhaven.example',
    pApi_serverToken: 'app-token',
    $KESTO_GLOBALS: undefined,
    $KESTO_ERROR_HANDLER_PREVENT: false,
  });
  vrel.firebase.auth.user = null;
  document.body.replaceChildren();
  const popup = vrel.popup as Record<string, (...args: any[]) => any>;
  const record = (name: keyof typeof vrel.popup) => vi.spyOn(popup, name).mockClear();
  return { classic: record('classic'), no_internet: record('no_internet'), unknown_error: record('unknown_error') };
}

/** Signs a customer in, as the hosted service's client reports it. */
export function signIn(uid: string, email = `${uid}@example.com`): void {
  const account = { uid, email, getIdToken: async () => `proof of ${uid}` };
  vrel.firebase.auth.user = account;
  vrel.firebase.fb = { auth: () => ({ currentUser: account }) } as any;
}
