import { isRecord } from '../../pure/deep-merge';
import { escapeHtml } from '../../pure/escape-html';
import type { Unset } from '../../pure/nothing';

/** What the root object `vrel` declares itself; everything else is a module of its own. */
export const root = {
  ENV: 'MOBILE',
  debug: true,
  /** Only the boot object collects here. */
  log_collect: [] as unknown[],

  log(message: unknown, detail: unknown = ''): void {
    console.log('** vrel debug mode **', message, detail);
  },

  /** Runs optional work: a failure goes to `onError`, or nowhere. */
  try(fn: () => unknown, onError?: ((error: any) => void) | Unset): void {
    try {
      fn();
    } catch (error) {
      if (onError) onError(error);
    }
  },

  /** The web-app page replaces this with the record of its domain. */
  wapp: { action: { link: undefined, action: undefined } } as Record<string, any>,
  status: {} as { push_received?: boolean | null },

  /** For a developer's console. */
  debugger: {
    /** Shows values on the screen of a device that has no console. */
    fixed(data: unknown, append = false): void {
      const lines = isRecord(data) ? Object.entries(data).map(([key, value]) => `${key} --> ${value}`) : [String(data)];
      const markup = lines.map(escapeHtml).join('<br>');
      let panel = $('.debugger');
      if (!panel.length) panel = $('<div class="debugger pos-fixed tleft bg-1">').appendTo(document.body);
      panel.css({ top: screen.height * 0.4, zIndex: 999999 });
      panel.html(append ? `${panel.html()}<br>${markup}` : markup);
    },

    /** Lets a browser behave as the installed Android app. For plug-ins. */
    setAndroid(): void {
      globalThis.isDeviceApp = true;
      globalThis.platform = 'ANDROID';
      document.body.classList.add('ANDROID');
      console.log('*** ANDROID ACTIVE ***');
    },
  },
};
