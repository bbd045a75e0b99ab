import { firebase } from '../../library/identity/firebase';
import { alert } from '../../library/ui/elements/display/alert';
import { div } from '../../library/ui/elements/element';
import { modal } from '../../library/ui/modal';
import { popup } from '../../library/ui/popup';
import { PAIRING } from '../../pure/pairing-mark';

const PATIENCE = 15_000;
/** No answer yet, or what the phone says to itself. */
const NO_ANSWER: unknown[] = [undefined, '', 'retry', 'cancel'];

/**
 * Shows a code by which a phone takes over a task: it runs the plug-in's function, whose answers reach `onData`. Returns
 * the function that tells the phone more. Whoever knows the path can answer, so it stands nowhere but in the code.
 */
export function getQrCode(plugin: string, task: string, onData: (data: any) => void): (fields: object) => void {
  const database = new firebase.database();
  const path = firebase.getUniqueRefLink();
  const end = awaitDatabase();
  const written = (): void => end(() => showCode(PAIRING + path));
  database.expose().update(path, { cb1: plugin, cb2: task }, written, false, () => end(popup.unknown_error));
  database.expose().get(path, 'on', 'value', (_key, record) => {
    if (!NO_ANSWER.includes(record?.data)) onData(record.data);
  });
  return (fields) => void database.expose().update(path, fields);
}

function showCode(code: string): void {
  const drawing = div('fleft w-100 text-center m-top-20', vrel.plugins.qrcode.create(code));
  const content = div('', [alert('alert-kesto-2', label('pairing_text')), drawing]);
  modal.new(label('pairing_title'), content, true, [], null, { cancel_btn_text: label('close') });
}

/** The phone's side: runs the plug-in's function that the screen asks for at that path. The function answers there too. */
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
function awaitDatabase(): (then?: () => void) => void {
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
