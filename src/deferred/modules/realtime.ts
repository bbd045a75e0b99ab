import { auth } from '../../library/identity/auth';
import { Database } from '../../library/identity/database';
import { div } from '../../library/ui/elements/element';
import { isRecord } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { isUnset } from '../../pure/nothing';
import { safeUrl } from '../../pure/safe-url';
import { withData } from '../../pure/selectors';
import { changeRow } from '../rows/cached-rows';
import { patchRows, type RowChange, rowFields } from './rows';
import { engine } from './state';

interface Pointer {
  running: boolean;
  x: number;
  y: number;
  /** Of the last move, in seconds. */
  ts: number;
  myPhoto: string | null;
  myName: string | null;
}

const MARKER = 'kesto-flow-real-time-user';
const BETWEEN_POINTERS = 300;
const POINTER_RESTS = 10;

let sweep: ReturnType<typeof setInterval> | undefined;

/** From now on this device shares changed rows, and perhaps its pointer, with all that have opened the active view. */
export function enable_realtime(_trackUsers?: unknown, trackMouses?: unknown): void {
  const path = `${vrel.firebase.getUniqueDomainLink()}/KestoFlowRealtime/${engine.active_view}`;
  const write = (members: object): void => void vrel.try(() => new Database().expose().update(path, members));
  globalThis.$KESTO_FLOW_REALTIME = (change) => write({ data: change });

  // The first delivery is old news, and each pointer's move brings the last change once more.
  let known: string | undefined;
  new Database().expose().get(path, 'on', 'value', (_key, node) => {
    const [before, change] = [known, node?.data];
    known = JSON.stringify(change ?? null);
    if (before === undefined) return;
    if (isRecord(change) && known !== before) takeChange(change as RowChange);
    for (const [uid, pointer] of Object.entries<Pointer>(node?.mouses ?? {}))
      if (uid !== auth.user?.uid && isRecord(pointer)) showPointer(uid, pointer);
  });

  if (isOn(trackMouses)) publishPointer(write);
}

/** Anybody can write these, so they reach the tables of modules and nothing else. */
function takeChange({ entity, moduleId, id, data }: RowChange): void {
  if (!entity || !isRecord(data)) return;
  const ids = [id].flat();
  const tables = [entity].flat().filter((name) => /^GC-M\d/.test(name));
  for (const table of tables) for (const row of ids) changeRow(table, row, rowFields(data));
  if (!isUnset(moduleId)) patchRows(moduleId, ids, data);
}

function showPointer(uid: string, { x, y, ts, myPhoto, myName }: Pointer): void {
  let marker = $(`.${MARKER}${withData('uid', uid)}`);
  if (!marker.length) {
    const [name, photo] = [String(myName ?? ''), safeUrl(myPhoto)];
    const face = photo
      ? $('<img class="photo" alt="">').attr('src', photo)
      : div('first-letter').text([...name][0] ?? '');
    marker = div(`${MARKER} displayNone`, [face, div('name').text(name)], { 'data-uid': uid }).appendTo(document.body);
  }
  marker.attr('data-ts', Number(ts) || 0).css({ top: Number(y) || 0, left: Number(x) || 0 });
  if (!sweep) sweep = setInterval(removeResting, 1000);
}

function removeResting(): void {
  const oldest = time.timestamp.UTC() - POINTER_RESTS;
  $(`.${MARKER}`)
    .filter((_index, marker) => Number(marker.dataset.ts) <= oldest)
    .remove();
}

function publishPointer(write: (members: object) => void): void {
  let moved: Pick<Pointer, 'x' | 'y' | 'ts'> | undefined;
  const send = (): void => {
    const { photoURL, displayName } = auth.user_data.profile;
    const pointer = { running: true, ...moved, myPhoto: photoURL ?? null, myName: displayName ?? null };
    if (auth.user) write({ mouses: { [auth.user.uid]: pointer } });
    moved = undefined;
  };
  $(document)
    .off('pointermove.realtime')
    .on('pointermove.realtime', ({ pageX = 0, pageY = 0 }) => {
      if (!auth.user) return;
      if (!moved) setTimeout(send, BETWEEN_POINTERS);
      moved = { x: pageX, y: pageY, ts: time.timestamp.UTC() };
    });
}
