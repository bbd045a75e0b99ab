import type { Unset } from '../pure/nothing';

/** For plug-ins that hold work which the user could lose. */
export function kesto_set_unsaved_changes(): void {
  globalThis.$KESTO_UNSAVED_CHANGES = true;
  kesto_prevent_reload();
}

export function kesto_delete_unsaved_changes(): void {
  delete globalThis.$KESTO_UNSAVED_CHANGES;
  kesto_allow_reload();
}

/** Goes on with `next` at once, or when the user agrees to lose the changes. */
export function kesto_check_for_unsaved_changes(next?: (() => void) | Unset): void {
  if (!globalThis.$KESTO_UNSAVED_CHANGES) {
    if (next) next();
    return;
  }
  const { ele, icons, modal } = vrel;
  const yes = ele.btn('button-new-blue', `${label('yes')} ${ele.icon(icons.confirm)}`, () => {
    modal.close(question);
    kesto_delete_unsaved_changes();
    if (next) next();
  });
  const question = modal.templates.alert(
    'button-no-bg',
    label('are_you_sure'),
    label('settings_button_switch_text'),
    [yes],
    false,
    'kesto-icon kesto-icon-info kesto-icon-big button-new-blue',
  );
}

/** Lets the browser ask before the page is left. */
export function kesto_prevent_reload(): void {
  addEventListener('beforeunload', ask);
}

export function kesto_allow_reload(): void {
  removeEventListener('beforeunload', ask);
}

function ask(event: BeforeUnloadEvent): void {
  event.preventDefault();
  event.returnValue = true; // older browsers ask only for this
}
