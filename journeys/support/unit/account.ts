import { afterEach, beforeEach, vi } from 'vitest';
import { Database } from '../../../src/library/identity/database';
import { runningApp, signIn } from './running-app';

/** Each test of the file starts with Mira signed in, on an empty page whose time stands still. Realtime writes succeed. */
export function withMira(): void {
  beforeEach(() => {
    vi.useFakeTimers();
    runningApp();
    localStorage.clear();
    global_settings = {};
    const { auth } = vrel.firebase;
    signIn('mira', `mira@example.com${getDomain()}`);
    Object.assign(auth.user ?? {}, { emailVerified: true, updateProfile: async () => {} });
    Object.assign(auth, { login_check_done: true, isProfileLoaded: true });
    auth.user_data.profile = { displayName: 'Mira', email: 'mira@example.com' };
    auth.secrets.set('fbt.mira', 'token');
    vi.spyOn(Database.prototype, 'update').mockImplementation((_path, _values, written) => {
      if (written) written(undefined);
      return undefined;
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}

/** Presses the last button with these words, and lets requests run through all their repeats. */
export async function press(words: string): Promise<void> {
  const buttons = $('button, [role="button"]').filter((_index, button) => !!button.textContent?.includes(words));
  buttons.last()[0].click();
  await vi.advanceTimersByTimeAsync(10_000);
}

export const type = (name: string, text: string): JQuery => $(`[name="${name}"]`).last().val(text).trigger('input');

export const popupText = (): string => $('.popup-classic .content').last().text();
