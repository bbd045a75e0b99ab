import { vi } from 'vitest';

/** Stands in for what requests need of accounts and dialogs. Nobody is signed in; what would be shown is recorded. */
export function fakeApp() {
  const auth = {
    user: null as { uid: string; email: string } | null,
    isRealUser: () => !!auth.user && !auth.user.email.includes('temporaryuser.'),
    getToken: vi.fn((callback: (token: string) => void, _failed?: (failure: unknown) => void) => callback('token-a')),
    renewToken: vi.fn((_callback: (token: string) => void, failed: (failure: unknown) => void) => failed('no')),
  };
  const popup = { classic: vi.fn(), no_internet: vi.fn(), unknown_error: vi.fn() };
  const modal = { close: vi.fn(), closeAll: vi.fn() };
  Object.assign(vrel, { firebase: { auth }, tokenizer: { createRandomId: () => 'device000001' }, popup, modal });
  Object.assign(globalThis, {
    loader: { start: vi.fn(), stop: vi.fn() },
    fqdn: 'demo.vrelhaven.example',
    pApi_fqdn: 'member.vrelhaven.example',
    pApi_serverToken: 'app-token',
    $KESTO_GLOBALS: undefined,
    $KESTO_ERROR_HANDLER_PREVENT: false,
  });
  return { auth, popup, modal };
}
