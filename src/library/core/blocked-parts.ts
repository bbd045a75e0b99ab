/** Most gaps close before it: guests' first seconds may pass without a word. */
export const PATIENCE = 4000;

const blocked = new Set<string>();
let notice: JQuery | undefined;
let isRead = false;

/**
 * Tells guests once, however many parts are missing. Servers that lack a file answer all the same, and no other connection
 * would help; without any line, guests know why.
 */
export async function tellBlocked(part: string, failure: unknown): Promise<void> {
  if (!(failure instanceof TypeError) || !navigator.onLine) return;
  blocked.add(part);
  // Servers that start anew, as after an update, answer nothing at all.
  if (!isDeviceApp && !(await fetch('/', { method: 'HEAD' }).catch(() => undefined))) return;
  if (!blocked.has(part) || !app.init.finished || isRead || notice?.[0].isConnected) return;
  const read = (): void => {
    isRead = true;
  };
  const type = 'danger awaits-reload';
  notice = vrel.toast.new(label('app_incomplete'), 'ion-alert-circled', type, '', false, null, read);
}

export function endBlocked(part: string): void {
  if (blocked.delete(part) && !blocked.size) vrel.toast.close(notice);
}
