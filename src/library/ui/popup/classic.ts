import { btn } from '../elements/button';
import { type Content, div } from '../elements/element';

/** A server that keeps answering this code wants the app to start anew. */
const RELOAD_CODE = '11';
const RELOAD_PAUSE = 60_000;

/** Opens a small message box over everything: a title, a text, and words as buttons. */
export function classic(
  title?: Content,
  text?: Content,
  cancel?: boolean,
  btns: (JQuery | null | undefined | false | '')[] = [],
  align = 'text-center',
  classes = '',
  cancelFn?: (() => void) | null | '',
  no_remove?: boolean,
): JQuery | undefined {
  if (String(text) === RELOAD_CODE && reloadForError()) return undefined;
  vrel.popup.close($('.popup-classic.overrideable').first());

  const marker = random.string(8);
  const overlay = div(`plainmodal-overlay ${marker} ${no_remove ? 'no-remove' : ''}`).css('z-index', 999);
  const box = div(`popup-classic ${classes} ${platform === 'ANDROID' ? '' : 'animated fadeInUp'} ${align} ${marker}`, [
    div('title', title, { id: `title-${marker}` }),
    div('content', text),
  ]).attr({ r: marker, role: 'alertdialog', 'aria-modal': true, 'aria-labelledby': `title-${marker}`, tabindex: -1 });

  const close = (): void => vrel.popup.close(box);
  const cancelled = (): void => {
    close();
    if (cancelFn) cancelFn();
  };
  const given = btns.filter((button): button is JQuery => !!button).map((button) => button.on('click', close));
  const buttons = cancel ? [btn('info', label('cancel'), cancelled), ...given] : given;
  if (cancel) overlay.on('click', cancelled);
  box.append(div('btns', buttons));
  $(document.body).append(overlay, box);
  vrel.try(() => vrel.play.temp.header_instance.setState(false));
  listenToKeys(box, buttons);
  box[0].focus({ preventScroll: true });
  return box;
}

/** Reports the failure and starts anew. The second time within a minute the message shows: a reload hasn't helped. */
function reloadForError(): boolean {
  const key = 'localUser.reloaded-for-error';
  if (Date.now() - Number(vrel.storage.get(key)) < RELOAD_PAUSE) return false;
  vrel.storage.set(key, Date.now());
  vrel.try(() => vrel.errorHandler.log('ERROR 11', 'Error 11 Catcher in vrel-popup', 11, String(new Error().stack)));
  location.reload();
  return true;
}

/**
 * On a desktop Enter presses the last button and Escape the first. Only a fresh press counts: the key that opened the
 * question must not answer it.
 */
function listenToKeys(box: JQuery, buttons: JQuery[]): void {
  box.on('keydown', (event) => {
    const original = event.originalEvent as KeyboardEvent | undefined;
    const isButton = event.target !== box[0];
    if (original?.repeat || !isDesktop() || isDeviceApp) return;
    if (event.key === 'Escape') buttons[0]?.trigger('click');
    else if (event.key === 'Enter' && !isButton) buttons[buttons.length - 1]?.trigger('click');
  });
}
