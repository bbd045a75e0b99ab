import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';
import { presentTrip } from '../../core/trip';
import { awaitValue } from '../../identity/patience';

/** While a view of another app is visited, `whitelabel` describes that one, and lacks a package name. */
let started: Record<string, any> | undefined;

/** The record of the app whose page this is. A previewer has none. */
function runningApp(): Record<string, any> | undefined {
  if (whitelabel.connect?.packageName) started = whitelabel.connect;
  return started;
}

export const isRunningApp = (uid: string): boolean => !!runningApp() && sameId(runningApp()?.uid, uid);

export const isRunningGroup = (): boolean => sameId(runningApp()?.type, 2);

const members = new Set<string>();

/** Whether `askIfMember` has once found the app in the running group. */
export const isKnownMember = (uid: string): boolean => members.has(uid);

/** Whether the running app is a group that lists the other. Most members stand on the first page; all pages may be many. */
export function askIfMember(uid: string, use: (isMember: boolean) => void, running = runningApp()): void {
  const answered = (isMember: boolean): void => {
    if (isMember) members.add(uid);
    use(isMember);
  };
  if (!sameId(running?.type, 2)) {
    answered(false);
    return;
  }
  const trip = presentTrip();
  const pages = `group_data/${running?.uid}/pages`;
  const isIn = (page: any): boolean => !!own(page, uid) && !page[uid].id_category;
  awaitValue(`${pages}/page-0/${uid}`, 'once', (entry) => {
    if (isIn({ [uid]: entry })) answered(true);
    else if (!trip?.isOff) awaitValue(pages, 'once', (all) => answered(Object.values(all ?? {}).some(isIn)));
  });
}
