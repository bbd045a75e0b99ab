import { firebase } from '../../library/identity/firebase';
import { awaitDatabase, PAIRING } from '../../library/identity/pairing';
import { alert } from '../../library/ui/elements/display/alert';
import { div } from '../../library/ui/elements/element';
import { modal } from '../../library/ui/modal';
import { popup } from '../../library/ui/popup';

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
  modal.new(label('pairing_title'), div('', [alert('alert-kesto-2', label('pairing_text')), drawing]), true);
}
