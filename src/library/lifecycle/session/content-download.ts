import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { localCacheStore } from '../../content/cache/local-cache';
import { storage } from '../../core/storage';
import { isHomeOfSession, notePerson } from '../../core/stored-session';
import { renewIndex } from '../../customer/content/content-index';
import { btn } from '../../ui/elements/button';
import { modal } from '../../ui/modal';
import { popup } from '../../ui/popup';
import { toast } from '../../ui/toast';

const PREPARING = 5000;
const TOAST = 3000;

/** The last download, for as long as the servers haven't told its version: only a poll does. */
let unnamed: string | undefined;

/** How many downloads were asked for, and which of them has brought what is there. */
const downloads = { asked: 0, taken: 0 };

/**
 * Downloads the content of the session and shows it, unless a callback does. What a poll has asked for happens behind
 * the user's work: it leaves their dialogs and the loader alone. `version` is what the servers call this content.
 */
export function getContent(
  polled?: boolean,
  silent?: boolean,
  version?: string | Unset,
  callback?: (() => void) | Unset,
  noPopup?: boolean,
): void {
  const session = vrel.app.backend_user_types;
  const { polling } = vrel.app;
  const isPolled = polled === true;
  // A guest who has gone on to another member of the group would see it there. A poll at home brings it again.
  const isElsewhere = (): boolean => isPolled && !isHomeOfSession(fqdn);
  if (isElsewhere()) return;
  login.setVars();
  if (session.offline) {
    polling.is_polling = false;
    if (!isPolled) clearScreen();
    login.setVars(true);
    session.selectUserType(isPolled, silent);
    return;
  }

  if (!isPolled) loader.start();
  const isStillIn = notePerson();
  const number = ++downloads.asked;
  ajax_qk({ R: 'getContent', S: app.station_enabled, polled: isPolled }, true)
    .done((reply) => {
      if (!isStillIn() || isElsewhere()) {
        // It would stay on the device after a logout, and the next login would start with it.
        polling.is_polling = false;
        polling.poll();
        return;
      }
      if (isOn(reply?.await)) {
        toast.new(label('content_preparing'), 'kesto-icon kesto-icon-database', 'kesto-1', '', TOAST);
        setTimeout(() => session.getContent(polled, silent, version, callback, noPopup), PREPARING);
        return;
      }
      polling.is_polling = false;
      // Newer content must not give way, as it would keep its version: no poll would notice.
      const isOvertaken = number < downloads.taken;
      const text = storage.get('clientVersion') ? undefined : JSON.stringify(reply);
      // The first poll after a login always hears of a change, since it has no version to name.
      const isShown = isPolled && !callback && (isOvertaken || (!!text && text === unnamed));
      if (!isOvertaken) {
        downloads.taken = number;
        unnamed = isUnset(version) ? text : undefined;
        if (!isShown) takeIn(reply, isPolled);
        // Not before: after a failure the next poll must hear of the change again.
        if (!isUnset(version)) storage.set('clientVersion', version);
      }
      if (isShown) return;
      if (isPolled && app.station_enabled) tellSynchronized(reply?.$clearedCache);
      if (callback) {
        callback();
        return;
      }
      session.selectUserType(isPolled, silent, true);
      if (!isPolled) loader.stop();
    })
    .fail(function (this: JQuery.AjaxSettings, { status, responseText }, _kind, errorText) {
      polling.is_polling = false;
      this.errorCallbackSet = true;
      if (isPolled) return;
      clearScreen();
      vrel.errorHandler.set('getContent', `<strong>${status}</strong>${errorText}`, 0, responseText);
      tellOffline(() => session.getContent(polled, silent, version));
      // Trying again doesn't help a session that has expired. The poll finds that out, and ends it.
      if (status === 401) polling.poll();
    });
}

function takeIn(content: Record<string, any>, isPolled: boolean): void {
  const { view } = app.station_opts;
  // Else rights that were taken away would stay, and a station without any would have those of the one before it: a
  // logout leaves them on the device, but no content. A later reply without rights says nothing of them.
  if (content?.perm || (!isPolled && !login.localCacheExists())) app.station_perms = {};
  localCacheStore.init(content);
  // The station's options come anew, but it goes on in the view that its kind has given it.
  if (isPolled && view) app.station_opts.view = view;
  renewIndex();
}

function clearScreen(): void {
  modal.closeAll();
  loader.stop();
}

function tellSynchronized(hasClearedCache: unknown): void {
  if (app.station_enabled && vrel.station.helpers.isEmbedded()) return;
  if (hasClearedCache) toast.new(label('content_synchronized_anew'), 'kesto-icon kesto-icon-ok', 'danger', '', TOAST);
  else toast.new(label('content_synchronized'), 'kesto-icon kesto-icon-ok', 'kesto-2', '', TOAST);
}

/** Without the servers the session has nothing to show: the only way on is to ask again. */
export function tellOffline(retry: () => void): void {
  const button = btn('button-no-bg danger', label('retry'), () => retry());
  popup.classic(label('no_inet_title'), label('you_are_offline_text'), false, [button]);
}
