import type { Row } from '../../../../business/content';
import { words } from '../designer';
import { BOAT, FORM, MODULE, VIEWS } from './boats';

/** A button, and the flows of its workflow. It is named after the type of flow that it shows. */
export interface Sample {
  name: string;
  title: string;
  /** `self` is the workflow's id; its flows are `${self}1`, `${self}2`, ... */
  flows: (self: string) => Row[];
}

type Title = [en: string, de: string];

const sample = (name: string, title: Title, flows: Sample['flows']): Sample => ({
  name,
  title: words(...title),
  flows,
});

/** The flow of that type, and what follows it. */
const step = (type: string, title: Title, fields: Row = {}, then: Sample['flows'] = () => []): Sample =>
  sample(type, title, (self) => [{ flow_type: type, ...fields }, ...then(self)]);

const OK = { id: 'ok', btn_title: words('OK'), btn_class: 'button-new-blue' };

const say = (en: string, de: string, more: Row = {}): Row => ({
  flow_type: 'popup',
  mobile_prefer_alert: 1,
  modal_title: words(en, de),
  footer_buttons: [OK],
  ...more,
});

/** Makes a flow wait for an outcome of the workflow's first one. */
const on = (self: string, outcome: string): Row => ({ flow_chain: `${self}1`, flow_condition: outcome });
const result = (self: string, field: string): string => `{${field} (W::${self}:${self}1:${field})}`;
const ofBoat = (column: string): string => `{${column} (V:boats:${VIEWS.sampler}:${MODULE}:${column})}`;
const setParameter = (name: string, comparison: string): Row => ({
  flow_type: 'uriMapping',
  uriMapping: [{ [name]: { comparison } }],
});
const cancelled = (self: string): Row => say('Cancelled', 'Abgebrochen', on(self, 'onCancel'));

const offerDocument = (self: string): Row[] => [
  say('The document is ready', 'Das Dokument ist bereit', {
    cancel: 1,
    footer_buttons: [{ ...OK, btn_title: words('Open', 'Öffnen') }],
  }),
  { flow_type: 'openLink', flow_condition: OK.id, link: result(self, 'file'), other_tab: 1 },
];

const HARBOUR = { moduleId: MODULE, viewId: VIEWS.harbour };
const OUT = { [BOAT.status]: 'out' };
const FREE = { [BOAT.status]: 'free' };
const COUNT_FREE = { standIn: { count: `_custom_module_${MODULE}`, where: FREE } };
const sayCount = (self: string): Row[] => [
  say(`Free boats: ${result(self, 'count')}`, `Freie Boote: ${result(self, 'count')}`),
];
const newBoat = (name: string): Row => ({
  moduleId: MODULE,
  standIn: { set: { [BOAT.name]: name, [BOAT.trips]: '0', ...FREE } },
});
const RELOAD_BOATS = { flow_type: 'reloadDatasource', datasourceIds: `${VIEWS.sampler}:boats` };

/** These stand in each boat's row. */
export const ON_A_BOAT: Sample[] = [
  // Its reply also changes the clicked row, and names the flow that follows.
  sample('edit', ['Hire out', 'Vermieten'], (self) => [
    {
      flow_type: 'edit',
      moduleId: MODULE,
      standIn: {
        set: OUT,
        alsoSet: { [BOAT.note]: '17:00' },
        next_flows: [{ moduleId: MODULE, workflowId: self, flowId: `${self}2`, condition: 'onSuccess' }],
      },
    },
    say(`${ofBoat(BOAT.name)} is hired out`, `${ofBoat(BOAT.name)} ist vermietet`, { flow_condition: 'never' }),
  ]),
  step('editForm', ['Edit', 'Ändern'], { moduleId: MODULE, form: FORM, update_datasource: 1 }),
  // It works on the view that was opened last, which may have been a dialog's.
  sample('updateLocalDatasource', ['One more trip', 'Eine Fahrt mehr'], (self) => [
    { flow_type: 'is_current_view', viewId: VIEWS.sampler },
    { flow_type: 'updateLocalDatasource', set_data: [{ [BOAT.trips]: { comparison: '+1' } }] },
    say('Please open this view anew', 'Bitte diese Ansicht neu öffnen', on(self, 'onFail')),
  ]),
  step('delete_dom_row', ['Hide', 'Ausblenden']),
  step('delete', ['Delete', 'Löschen'], { moduleId: MODULE }),
];

export const RECORDS: Sample[] = [
  step('form', ['New boat', 'Neues Boot'], { moduleId: MODULE, form: FORM, form_data: { [BOAT.trips]: '0' } }),
  step('insert', ['Add a canoe', 'Kanu hinzufügen'], newBoat('Kanu')),
  step('loopInsert', ['Add a kayak', 'Kajak hinzufügen'], newBoat('Kajak'), () => [RELOAD_BOATS]),
  sample('queryToForm', ['Add a boat, then name it', 'Boot anlegen und benennen'], () => [
    { flow_type: 'insert', ...newBoat('Pedalo') },
    { flow_type: 'queryToForm', moduleId: MODULE, form: FORM },
  ]),
  step('updateOtherRecord', ['All boats are back', 'Alle Boote sind zurück'], {
    moduleId: MODULE,
    update_datasource: 1,
    standIn: { where: OUT, set: { ...FREE, [BOAT.note]: '' } },
  }),
  step('query', ['Count the free boats', 'Freie Boote zählen'], COUNT_FREE, sayCount),
  step('queryGenerator', ['Count by a stored query', 'Mit fester Abfrage zählen'], COUNT_FREE, sayCount),
  step('reloadDatasource', ['Load the boats again', 'Boote neu laden'], RELOAD_BOATS),
];

export const DIALOGS: Sample[] = [
  step(
    'popup',
    ['A message', 'Eine Mitteilung'],
    {
      modal_title: words('Wind warning', 'Windwarnung'),
      modal_text: words('Boats stay near the shore <b>until 16:00</b>.', 'Boote bleiben <b>bis 16:00</b> am Ufer.'),
      background: 'alert-info',
      alert_icon: 'kesto-icon kesto-icon-info',
      cancel: 1,
      no_cancel_button: 1,
      close_modal_after: 1,
      footer_buttons: [{ ...OK, btn_title: words('Understood', 'Verstanden') }],
    },
    (self) => [say('Thank you', 'Danke', on(self, OK.id)), cancelled(self)],
  ),
  step('are_you_sure', ['A question', 'Eine Rückfrage'], { customText: words('Cast off?', 'Ablegen?') }, (self) => [
    say('Off we go', 'Los geht’s'),
    cancelled(self),
  ]),
  step(
    'button_modal',
    ['A choice', 'Eine Auswahl'],
    {
      modal_title: words('For how long?', 'Für wie lange?'),
      cancel: 1,
      close_modal_after: 1,
      modal_buttons: [
        { id: 'hour', btn_title: words('An hour', 'Eine Stunde'), btn_icon: 'ion-clock' },
        { id: 'day', btn_title: words('A day', 'Einen Tag'), btn_icon: 'ion-ios-sunny' },
        { id: 'night', btn_title: words('A night', 'Eine Nacht'), btn_icon: 'ion-ios-moon' },
      ].map((choice) => ({ ...choice, btn_class: 'button-new-blue' })),
    },
    (self) =>
      Object.entries({ hour: 20, day: 90, night: 60 }).map(([id, price]) =>
        say(`That is CHF ${price}`, `Das macht CHF ${price}`, on(self, id)),
      ),
  ),
  step(
    'openMenu',
    ['A menu', 'Ein Menü'],
    {
      values: JSON.stringify([
        { id: 'north', icon: 'ion-arrow-left-c', value: words('North pier', 'Nordsteg') },
        { id: 'south', icon: 'ion-arrow-right-c', value: words('South pier', 'Südsteg') },
      ]),
    },
    (self) => [say('Turn left', 'Nach links', on(self, 'north')), say('Turn right', 'Nach rechts', on(self, 'south'))],
  ),
  step(
    'modal_with_view',
    ['A view in a dialog', 'Eine Ansicht im Dialog'],
    { moduleId: MODULE, viewId: VIEWS.jacket, modal_title: words('Life jacket', 'Schwimmweste'), cancel: 1 },
    (self) => [say('Safe journey', 'Gute Fahrt', on(self, 'triggerSuccess'))],
  ),
  step('pleaseWait', ['Ask to wait', 'Um Geduld bitten'], {}, () => [
    { flow_type: 'delay', delay: 1 },
    { flow_type: 'pleaseWaitStop' },
  ]),
  sample('pleaseWaitStop', ['Wait for the servers', 'Auf die Server warten'], (self) => [
    { flow_type: 'query', noLoader: 1, ...COUNT_FREE },
    { flow_type: 'pleaseWaitStop' },
    ...sayCount(self),
    { flow_type: 'pleaseWait', flow_chain: '', flow_condition: '' },
  ]),
];

/** These stand in the dialog that `modal_with_view` opens. */
export const IN_A_DIALOG: Sample[] = [
  sample('triggerSuccess', ['I wear one', 'Ich trage eine'], () => [
    { flow_type: 'close_last_modal' },
    { flow_type: 'triggerSuccess' },
  ]),
  step('close_last_modal', ['Not now', 'Nicht jetzt']),
];

export const WAYS: Sample[] = [
  step('loadView', ['Another view', 'Eine andere Ansicht'], {
    ...HARBOUR,
    urlMapping: [{ pier: { comparison: '4' } }],
  }),
  sample('mobile_swiper', ['A view as a page', 'Eine Ansicht als Seite'], () => [
    { flow_type: 'close_last_modal', closeAll: 1 },
    { flow_type: 'loadView', ...HARBOUR, mobile_swiper: 1, urlMapping: [{ pier: { comparison: '5' } }] },
  ]),
  step('reloadView', ['Draw this view again', 'Ansicht neu zeichnen'], { viewId: VIEWS.sampler }),
  step(
    'is_current_view',
    ['Is this the newest view?', 'Ist dies die neuste Ansicht?'],
    { viewId: VIEWS.sampler },
    (self) => [
      say('It is', 'Ja, das ist sie'),
      say('Another was opened since', 'Seither wurde eine andere geöffnet', on(self, 'onFail')),
    ],
  ),
  step('uriMapping', ['Remember pier 7', 'Steg 7 merken'], setParameter('pier', '7'), () => [
    say('Pier {pier (URI:pier:::)}', 'Steg {pier (URI:pier:::)}'),
  ]),
  step(
    'uriCompare',
    ['Is it pier 7?', 'Ist es Steg 7?'],
    { uriCompare: [{ pier: { operator: 'equal', comparison: '7' } }] },
    (self) => [
      say('It is pier 7', 'Es ist Steg 7'),
      say('It is not pier 7', 'Es ist nicht Steg 7', on(self, 'onFail')),
    ],
  ),
  step('openPage', ['To the drinks', 'Zu den Getränken'], { page: 53 }, () => [
    { flow_type: 'close_last_modal', closeAll: 1 },
  ]),
  step('openLink', ['Open a picture', 'Ein Bild öffnen'], {
    link: 'http://demo.localhost:8100/media/demo/boat.svg',
    other_tab: 1,
  }),
  step('call', ['Call the harbour', 'Den Hafen anrufen'], { phone: `{phone (LET:${MODULE}:1::)}` }),
  step('changeLanguage', ['Another language', 'Eine andere Sprache']),
  step('errorPage', ['An error page', 'Eine Fehlerseite'], {
    errorMessage: words('The harbour is closed', 'Der Hafen ist geschlossen'),
  }),
];

/** This stands in the view that `loadView` opens. */
export const ON_A_PAGE: Sample[] = [step('deleteSwiperSlide', ['One page back', 'Eine Seite zurück'])];

export const DOCUMENTS: Sample[] = [
  step(
    'generate_pdf',
    ['Price list', 'Preisliste'],
    { standIn: { html: '<h1>Boats: CHF 20 / h</h1>' } },
    offerDocument,
  ),
  step(
    'pdf_with_signature',
    ['Sign the terms', 'Bedingungen unterschreiben'],
    {
      standIn: {
        html: '<h3>Terms of hire</h3><p>I wear a life jacket, and am back by 17:00.</p><h3>Mietbedingungen</h3><p>Ich trage eine Schwimmweste und bin bis 17:00 zurück.</p>',
        styles: ['h3{color:#06796f}'],
      },
    },
    (self) => [...offerDocument(self), cancelled(self)],
  ),
  step('pdf_of_view', ['Sign this view', 'Diese Ansicht unterschreiben'], { signature: 1 }, offerDocument),
  step('view_to_excel', ['The boats as a sheet', 'Die Boote als Tabelle']),
  step('print', ['Print this view', 'Diese Ansicht drucken']),
  step('email', ['Send a mail', 'Eine E-Mail senden'], { input_email: 1, show_toast: 1, standIn: { mail: true } }),
];

const signInFirst = (self: string): Row => say('Please sign in first', 'Bitte zuerst anmelden', on(self, 'onError'));

export const CONTROL: Sample[] = [
  step('isLoggedIn', ['Am I signed in?', 'Bin ich angemeldet?'], {}, (self) => [
    say('You are signed in', 'Sie sind angemeldet'),
    signInFirst(self),
  ]),
  step('loginButton', ['Sign in', 'Anmelden'], {}, (self) => [
    say('Welcome aboard', 'Willkommen an Bord'),
    cancelled(self),
  ]),
  step('profileInformation', ['Complete my profile', 'Mein Profil ergänzen'], { displayName: 1, city: 1 }, (self) => [
    say('Your profile is complete', 'Ihr Profil ist vollständig'),
    signInFirst(self),
    cancelled(self),
  ]),
  // A browser has no scanner for it, and reads the parameter.
  sample('QrCodeDataReader', ['Scan a ticket', 'Ein Billett scannen'], (self) => [
    setParameter('ticket', '{"seat":"12"}'),
    { flow_type: 'QrCodeDataReader', fallback_uri_parameter: 'ticket' },
    say(`Seat {seat (W::${self}:${self}2:seat)}`, `Platz {seat (W::${self}:${self}2:seat)}`),
  ]),
  step('delay', ['Wait a second', 'Eine Sekunde warten'], { delay: 1 }, () => [say('Time is up', 'Die Zeit ist um')]),
  sample('otherFlow', ['Jump to another step', 'Zu einem anderen Schritt'], (self) => [
    { flow_type: 'otherFlow', otherFlowId: `${self}2` },
    say('Jumped', 'Gesprungen', { flow_condition: 'never' }),
  ]),
  step('otherWorkflow', ['Book the spa', 'Das Spa buchen'], { moduleId: '3', workflowId: '43' }),
];

/** Modules that the servers don't hand to everybody. */
export const CLOSED: Sample[] = [
  sample('98', ['For members', 'Für Mitglieder'], () => [
    { flow_type: 'loadView', moduleId: MODULE, viewId: VIEWS.members },
  ]),
  sample('99', ['For the owner', 'Für die Geschäftsleitung'], () => [
    { flow_type: 'loadView', moduleId: MODULE, viewId: VIEWS.owner },
  ]),
];

const ofSpa = (workflowId: string, title: Title, ...before: Row[]): Sample =>
  sample(workflowId, title, () => [...before, { flow_type: 'otherWorkflow', moduleId: '3', workflowId }]);

/** The spa's workflows that have no button in the spa: those for a booking, and the others. */
export const ON_A_BOOKING: Sample[] = [ofSpa('54', ['Edit', 'Ändern']), ofSpa('52', ['Delete', 'Löschen'])];

export const SPA: Sample[] = [
  sample('12', ['The table of bookings', 'Die Tabelle der Buchungen'], () => [
    { flow_type: 'loadView', moduleId: '3', viewId: '12' },
  ]),
  ofSpa('49', ['Scan a guest', 'Einen Gast scannen'], setParameter('code', '{"name":"Mia Keller"}')),
  ofSpa('50', ['Leave for the start page', 'Zur Startseite wechseln'], setParameter('next', '/')),
  ofSpa('51', ['Add a walk-in', 'Laufkundschaft eintragen']),
  ofSpa('53', ['Finish all bookings', 'Alle Buchungen abschliessen']),
  ofSpa('55', ['Add a walk-in, then edit it', 'Laufkundschaft eintragen und ändern']),
  ofSpa('56', ['File the price list', 'Preisliste ablegen']),
  ofSpa('57', ['File this view', 'Diese Ansicht ablegen']),
  ofSpa('58', ['The rooms', 'Die Räume']),
];
