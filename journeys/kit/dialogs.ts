/**
 * Makes a button for each kind of dialog, and opens the dialog when the button is pressed. The
 * keys of DIALOGS are the buttons' texts, by which the journeys find them, so renaming "Error" or
 * "Picture" breaks a test.
 */
const { btn } = vrel.ele;
const { templates } = vrel.modal;

/**
 * kit.test.ts looks for this very string in the open dialog, so the two must change together.
 */
const HOSTILE = '<img src=x onerror=alert(1)> {{7*7}}';

/**
 * Shared by three of the dialogs below; only the first choice is marked clickable.
 */
const CHOICES = {
  orders: {
    title: 'Orders',
    text: 'What guests want now',
    icon: 'ion-ios-paper',
    class: 'button-green',
    clickable: true,
  },
  tables: { title: 'Tables', text: 'Who sits where', icon: 'ion-grid', class: 'button-grey' },
  staff: { title: 'Staff', text: 'Who may do what', icon: 'ion-person-stalker', class: 'button-dark' },
};

const DIALOGS: Record<string, () => unknown> = {
  Article: () => vrel.modal.new('Fish soup', 'Contains <b>fish</b>.', true, [btn('button-green', 'add')]),
  Question: () => templates.are_you_sure(() => {}, null, label('logout_text')),
  Error: () => templates.unknown_error(HOSTILE, undefined, true),
  'No connection': () => templates.lost_connection(),
  // The third argument is evaluated at once, so the dialog opens now; closeAll runs three seconds
  // later and receives what please_wait returned.
  Wait: () => setTimeout(vrel.modal.closeAll, 3000, templates.please_wait()),
  // Starts two tasks and reports on them 100 ms later under the same titles: "Photos" at 60,
  // "Prices" as DONE. The titles must match, as nothing else links a report to its task.
  // Everything closes after three seconds.
  Tasks: () => {
    templates.new_process('Photos');
    templates.new_process('Prices');
    setTimeout(() => templates.new_process('Photos', 60), 100);
    setTimeout(() => templates.new_process('Prices', 'DONE'), 100);
    setTimeout(vrel.modal.closeAll, 3000);
  },
  Buttons: () => templates.buttons('', CHOICES, true, [], true),
  Steps: () => templates.threeButtons(CHOICES),
  Boxes: () => templates.boxes('', CHOICES, true, [], true),
  Message: () =>
    templates.magic('<h1>Thank you!</h1>Your order is in the kitchen.', undefined, undefined, 'kesto-icon-ok'),
  Alert: () => templates.alert('alert-info', 'News', 'We open at six.', [], false, 'ion-information-circled'),
  'With icon': () => templates.with_icon('Scanner', 'Hold the code before the camera.', 'ion-camera'),
  Link: () => templates.link('https://www.example.com/menu?table=12'),
  Picture: () => templates.imgZoom('/app/media/image/harbour.png', HOSTILE),
  Toast: () => vrel.toast.new('Fish soup is in your basket'),
};

export const dialogs = (): JQuery[] => Object.entries(DIALOGS).map(([name, open]) => btn('button-white', name, open));
