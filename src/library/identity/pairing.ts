import { popup } from '../ui/popup';
import { firebase } from './firebase';

/** Begins the codes by which a screen hands a task to a phone. A path in the realtime database follows. */
export const PAIRING = 'VQC//KestoConnectionEstablisher//';
const PATIENCE = 15_000;

/** Runs the plug-in's function that the screen asks for at that path. The function answers there too. */
export function readQrCode(code: string): void {
  const path = code.replace(PAIRING, '');
  const end = awaitDatabase();
  const read = (_key: string, task: any): void =>
    end(() => {
      if (task?.cb1 && task.cb2) kesto_call_function(task.cb1, task.cb2, { ref: path });
    });

  // A scanned code may hold anything: what is no path ends like a path without a task.
  vrel.try(
    () => new firebase.database().expose().get(path, 'once', 'value', read, () => end()),
    () => end(),
  );
}

/** Shows the loader, and says so if no answer comes. Returns what ends the wait, and goes on unless it is too late. */
export function awaitDatabase(): (then?: () => void) => void {
  let isWaiting = true;
  const end = (then?: () => void): void => {
    if (!isWaiting) return;
    isWaiting = false;
    loader.stop();
    then?.();
  };
  loader.start();
  setTimeout(() => end(popup.no_internet), PATIENCE);
  return end;
}
