const BACKSPACE = 8;
const TAB = 9;
const ENTER = 13;
const SHIFT = 16;
const CTRL = 17;
const ALT = 18;
const ESCAPE = 27;
const PAGE_UP = 33;
const DOWN = 40;
const INSERT = 45;
const DELETE = 46;
const META = 91;

const isWindows = (): boolean => /windows/i.test(navigator.userAgent);

/** What a pressed key means to a text field that reformats its value while the guest types. */
export const keyCode = {
  /** For plug-ins. */
  didNotChange(code: number): boolean {
    // Between page up and the arrows lie end and home.
    return [TAB, ENTER, SHIFT, CTRL, ALT, ESCAPE, INSERT].includes(code) || (code >= PAGE_UP && code <= DOWN);
  },
  /** For plug-ins. */
  didPressBackspace(code: number): boolean {
    return code === BACKSPACE || code === DELETE;
  },
  /** For plug-ins. */
  didPressEnter(code: number): boolean {
    return code === ENTER;
  },
  /** For plug-ins. */
  didPressCtrl(code: number, withAltAndMeta?: unknown): boolean {
    return code === CTRL || (!!withAltAndMeta && (code === META || code === ALT));
  },
  /** Names of the keys, for shortcut hints. For plug-ins. */
  getCtrl(): string {
    return isWindows() ? 'CTRL' : '⌘';
  },
  /** For plug-ins. */
  getAlt(): string {
    return isWindows() ? 'ALT' : '⌥';
  },
};
