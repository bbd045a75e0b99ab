import { modal } from '../../ui/modal';
import { barDialogs } from '../../ui/modal/stack';

/** A second tap on an entry closes what the first one opened, and says so. Any other first clears the screen. */
export function closesOpened(name: string): boolean {
  vrel.play.methods.bars._all.setActive(name);
  const dialogs = barDialogs();
  const own = dialogs.filter(`[data-social-bar="${name}"]`);
  modal.close(own.length ? own.last() : dialogs.get().map((dialog) => $(dialog)));
  return own.length > 0;
}
