import { vi } from 'vitest';
import { deepMerge } from '../../src/pure/deep-merge';

/** Stands in for what requests need of the rest of the app. Nobody is signed in; what would be shown is recorded. */
export function fakeApp() {
  const auth = {
    user: null as { uid: string; email: string } | null,
    isRealUser: () => !!auth.user && !auth.user.email.includes('temporaryuser.'),
    getToken: vi.fn((callback: (token: string) => void, _failed?: (failure: unknown) => void) => callback('token-a')),
    renewToken: vi.fn((_callback: (token: string) => void, failed: (failure: unknown) => void) => failed('no')),
  };
  const popup = { classic: vi.fn(), no_internet: vi.fn(), unknown_error: vi.fn() };
  const modal = { close: vi.fn(), closeAll: vi.fn() };
  const loader = { start: vi.fn(), stop: vi.fn() };
  Object.assign(vrel, {
    active: { hotel: () => 0 },
    tokenizer: { createRandomId: () => 'device000001' },
    firebase: { auth },
    popup,
    modal,
    ele: {
      div: (classes: string, content: any) => $('<div>').addClass(classes).append(content),
      btn: (classes: string, content: any, onClick = () => {}) =>
        $('<a>').addClass(classes).append(content).on('click', onClick),
      icon: (classes: string) => `<i class="${classes}"></i>`,
    },
    icons: { confirm: 'ion-confirm', check: 'ion-check', close: 'ion-close' },
  });
  const globals: Record<string, object> = {};
  Object.assign(globalThis, {
    loader,
    label: (key: string) => key,
    random: { string: (length: number) => 'x'.repeat(length) },
    time: { timestamp: { UTC: () => Math.floor(Date.now() / 1000) }, output: { default: () => '1.1.2030 8:00:0' } },
    $KESTO_GLOBALS: globals,
    $KESTO_ERROR_HANDLER_PREVENT: false,
    kesto_register_global_variable: (name: string, values: object) => {
      globals[name] = deepMerge(globals[name] ?? {}, values);
    },
    kesto_call_function: vi.fn(() => ''),
    fqdn: 'demo.vrelhaven.example',
    pApi_fqdn: 'member.vrelhaven.example',
    pApi_serverToken: 'app-token',
  });
  return { auth, popup, modal, loader, globals };
}
