import type { Unset } from '../../../pure/nothing';
import { storage } from '../../core/storage';
import { btn } from '../elements/button';
import { type Content, div } from '../elements/element';
import { type GivenButtons, givenButtons } from '../elements/given-buttons';
import { keepFocus, takeFocus } from '../focus';
import { highestLayer, keepCoveredOutOfReach } from '../in-front';
import { dropSecondPress, swallowSecondTap } from '../second-tap';

/** A server that keeps answering this code wants the app to start anew. */
const RELOAD_CODE = '11';
const RELOAD_PAUSE = 60_000;

/** Opens a small message box over everything: a title, a text, and words as buttons. */
export function classic(
  title?: Content,
  text?: Content,
  cancel?: boolean | Unset,
  btns?: GivenButtons,
  align?: string | Unset,
  classes?: string | Unset,
  cancelFn?: (() => void) | Unset,
  no_remove?: boolean,
): JQuery | undefined {
  if (String(text) === RELOAD_CODE && reloadForError()) return undefined;
  vrel.popup.close($('.popup-classic.overrideable').first());

  const marker = random.string(8);
  const overlay = div(`plainmodal-overlay ${marker} ${no_remove ? 'no-remove' : ''}`);
  const entrance = platform === 'ANDROID' ? '' : 'animated fadeInUp';
  const [titleId, textId] = [`title-${marker}`, `text-${marker}`];
  const heading = div('title', title, { id: titleId });
  const box = div(`popup-classic ${classes || ''} ${entrance} ${align || 'text-center'} ${marker}`, [
    heading,
    div('content', text, { id: textId }),
  ]).attr({
    r: marker,
    role: 'alertdialog',
    'aria-modal': true,
    'aria-labelledby': heading.text().trim() ? titleId : textId,
    'aria-describedby': textId,
    tabindex: -1,
  });

  const close = (): void => vrel.popup.close(box);
  const cancelled = (): void => {
    close();
    if (cancelFn) cancelFn();
  };
  const given = givenButtons(btns).map((button) => button.on('click', close));
  const buttons = cancel ? [btn('info cancel', label('cancel'), cancelled), ...given] : given;
  if (cancel) overlay.on('click', cancelled);
  box.append(div('btns', buttons));
  overlay.add(box).css('z-index', highestLayer()).appendTo(document.body);
  vrel.try(() => vrel.play.temp.header_instance.setState(false));
  dropSecondPress();
  swallowSecondTap(); // it may come by itself, under a press that was meant for the page
  listenToKeys(box, buttons);
  keepFocus(box);
  takeFocus(box);
  keepCoveredOutOfReach();
  return box;
}

/** Reports the failure and starts anew. The second time within a minute the message shows: a reload hasn't helped. */
function reloadForError(): boolean {
  const key = 'localUser.reloaded-for-error';
  if (Date.now() - Number(storage.get(key)) < RELOAD_PAUSE) return false;
  storage.set(key, Date.now());
  vrel.try(() => vrel.errorHandler.log('ERROR 11', 'Error 11 Catcher in vrel-popup', 11, String(new Error().stack)));
  location.reload();
  return true;
}

/**
 * On a desktop Enter presses the last button and Escape the first. Only a fresh press counts: the key that opened the
 * question must not answer it, nor press what gets the focus back.
 */
function listenToKeys(box: JQuery, buttons: JQuery[]): void {
  box.on('keydown', (event) => {
    if (!isDesktop() || isDeviceApp) return;
    const isEnter = event.key === 'Enter' && !$(event.target).is('a, button, textarea');
    const button = event.key === 'Escape' ? buttons[0] : isEnter && buttons[buttons.length - 1];
    if (!button) return;
    event.preventDefault();
    if (!(event.originalEvent as KeyboardEvent | undefined)?.repeat) button.trigger('click');
  });
}
