import { auth } from '../../../library/identity/auth';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import type { Modal, ModalOptions } from '../../../library/ui/modal/options';
import { popup } from '../../../library/ui/popup';
import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { isTemporaryAddress } from '../../../pure/rows/customer';
import { runAll } from '../../../pure/run-all';
import type { Text } from '../../../types/content';
import type { CustomerProfile } from '../../../types/customer';
import type { Columns } from '../../forms/definition';
import { newForm } from '../../forms/new-form';
import { changedValues } from '../../forms/saving/changed-values';
import { whenRemoved } from '../../ui/when-removed';
import { openAccountForm } from '../modal/form-dialog';
import { accountDialog } from '../modal/parts';
import { onLeaving } from '../on-leaving';
import { updateProfile } from '../update-profile';
import { getProfileForm } from './columns';

type Callback = (() => void) | Unset;

const PATIENCE = 10_000;

/** Lets the customer change their profile, or only the given members of it. */
export function editData(
  fields?: string[] | Unset,
  callback?: Callback,
  onCancel?: Callback,
  title?: Text | Unset,
  requiredFields?: string[] | Unset,
  modalOptions?: ModalOptions | Unset,
): void {
  const open = (): void => {
    const shown = shownValues();
    const columns = editableColumns(fields || [], requiredFields || []);
    const { profile } = auth.user_data;
    const stored = Object.fromEntries(Object.keys(columns).map((key) => [key, own(profile, key)]));
    const dialog = openAccountForm(title || label('my_profile'), columns, shown, {
      button: label('save'),
      onCancel,
      options: modalOptions,
      submit(values, form) {
        const changes = changedValues(form, values, stored);
        save(dialog, changes, () => {
          if ('email' in changes && changes.email !== shown.email) auth.setEmailVerified(false);
          if (callback) callback();
        });
      },
    });
    closeWithCustomer(dialog);
  };
  whenProfileIsThere(open, onCancel);
}

/** Lets the customer choose a photo, and cut it to size. */
export function editPicture(callback?: Callback, onClose?: Callback): void {
  whenProfileIsThere(() => openPhoto(callback, onClose), onClose);
}

function openPhoto(callback: Callback, onClose: Callback): void {
  const croppie = { type: 'croppie', edit: true, noLabel: true, center: true, noButtons: true };
  const values = { croppie: auth.user_data.profile.photoURL };
  const form = newForm({ columns: { croppie }, values, isEdit: true, container_no_padding: true });
  form.container.find('.prevent').remove(); // whoever comes here wants to change it
  const button = btn('', 'save', () => {
    if (!loader.isShown()) form.collect((values) => save(dialog, { photoURL: values.croppie }, callback));
  });
  const content = div('kesto-block', form.container);
  const dialog = accountDialog(label('account_edit_photo'), content, { buttons: [button], onClose, kind: 'social' });
  closeWithCustomer(dialog);
}

/** After a logout in another tab it would show the profile to the next person, and save it into theirs. */
export function closeWithCustomer(dialog: Modal): void {
  const stop = onLeaving(() => modal.close(dialog));
  whenRemoved(dialog, stop);
}

/** A form that opens before would be empty, and its save would wipe what is stored. Whoever waits in vain is told. */
export function whenProfileIsThere(open: () => void, failed?: Callback): void {
  if (!auth.user || auth.isProfileLoaded) {
    open();
    return;
  }
  const hook = (): void => {
    clearTimeout(timer);
    loader.stop();
    open();
  };
  const timer = setTimeout(() => {
    if (auth.callbacks.userDataLoaded.editData !== hook) return;
    delete auth.callbacks.userDataLoaded.editData;
    popup.no_internet();
    if (failed) failed();
  }, PATIENCE);
  loader.start();
  auth.callbacks.userDataLoaded.editData = hook;
}

/** Whoever has left the place where they asked must not be disturbed by what opens late. */
export function stopWaitingForProfile(): void {
  if (!auth.callbacks.userDataLoaded.editData) return;
  delete auth.callbacks.userDataLoaded.editData;
  loader.stop();
}

function shownValues(): CustomerProfile {
  const values: CustomerProfile = deepMerge({}, auth.user_data.profile);
  values.email = isTemporaryAddress(values.email) ? '' : fixEmailDomain(values.email);
  values.country ||= global_settings.appflow_default_country || '';
  return values;
}

/** What the customer's form offers of these members. */
export const editable = (wanted: string[]): string[] => (wanted.length ? Object.keys(editableColumns(wanted, [])) : []);

function editableColumns(wanted: string[], required: string[]): Columns {
  const columns = getProfileForm();
  for (const key of Object.keys(columns)) {
    const isWanted = !wanted.length || wanted.includes(key);
    if (!isWanted || isOn((global_settings as Record<string, any>)[`appflow_disable_${key}`])) delete columns[key];
    else if (required.includes(key)) columns[key].required = true;
  }
  // The number then belongs to the sign-in.
  if (isOn(global_settings.phone_auth_enabled)) delete columns.phoneNumber;
  return columns;
}

/** After a failure the dialog stays, and nothing looks saved. */
function save(dialog: Modal, values: CustomerProfile, callback: Callback): void {
  const saved = (): void => {
    Object.assign(auth.user_data.profile, values);
    modal.close(dialog, true);
    const { profile } = vrel.play.methods.bars;
    const { onEditCallback } = profile;
    profile.onEditCallback = null;
    runAll([callback, onEditCallback]);
  };
  if (!Object.keys(values).length) {
    saved();
    return;
  }
  // A plug-in may ask guests for something before their first order, and only a customer has a profile.
  if (!auth.user) loader.start();
  auth.create_fake_user(() => updateProfile(values, true, saved));
}
