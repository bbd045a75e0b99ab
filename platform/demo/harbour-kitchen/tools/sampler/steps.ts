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

type Title = [en: string, de: string, fr: string];

const sample = (name: string, title: Title, flows: Sample['flows']): Sample => ({
  name,
  title: words(...title),
  flows,
});

/** The flow of that type, and what follows it. */
const step = (type: string, title: Title, fields: Row = {}, then: Sample['flows'] = () => []): Sample =>
  sample(type, title, (self) => [{ flow_type: type, ...fields }, ...then(self)]);

const OK = { id: 'ok', btn_title: words('OK'), btn_class: 'button-new-blue' };

const say = (en: string, de: string, fr: string, more: Row = {}): Row => ({
  flow_type: 'popup',
  mobile_prefer_alert: 1,
  modal_title: words(en, de, fr),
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
const cancelled = (self: string): Row => say('Cancelled', 'Abgebrochen', 'Annulé', on(self, 'onCancel'));

const offerDocument = (self: string): Row[] => [
  say('The document is ready', 'Das Dokument ist bereit', 'Le document est prêt', {
    cancel: 1,
    footer_buttons: [{ ...OK, btn_title: words('Open', 'Öffnen', 'Ouvrir') }],
  }),
  { flow_type: 'openLink', flow_condition: OK.id, link: result(self, 'file'), other_tab: 1 },
];

const HARBOUR = { moduleId: MODULE, viewId: VIEWS.harbour };
const OUT = { [BOAT.status]: 'out' };
const FREE = { [BOAT.status]: 'free' };
const COUNT_FREE = { standIn: { count: `_custom_module_${MODULE}`, where: FREE } };
const sayCount = (self: string): Row[] => [
  say(
    `Free boats: ${result(self, 'count')}`,
    `Freie Boote: ${result(self, 'count')}`,
    `Bateaux libres : ${result(self, 'count')}`,
  ),
];
const newBoat = (name: string): Row => ({
  moduleId: MODULE,
  standIn: { set: { [BOAT.name]: name, [BOAT.trips]: '0', ...FREE } },
});
const RELOAD_BOATS = { flow_type: 'reloadDatasource', datasourceIds: `${VIEWS.sampler}:boats` };

/** These stand in each boat's row. */
export const ON_A_BOAT: Sample[] = [
  // Its reply also changes the clicked row, and names the flow that follows.
  sample('edit', ['Hire out', 'Vermieten', 'Louer'], (self) => [
    {
      flow_type: 'edit',
      moduleId: MODULE,
      standIn: {
        set: OUT,
        alsoSet: { [BOAT.note]: '17:00' },
        next_flows: [{ moduleId: MODULE, workflowId: self, flowId: `${self}2`, condition: 'onSuccess' }],
      },
    },
    say(`${ofBoat(BOAT.name)} is hired out`, `${ofBoat(BOAT.name)} ist vermietet`, `${ofBoat(BOAT.name)} est loué`, {
      flow_condition: 'never',
    }),
  ]),
  step('editForm', ['Edit', 'Ändern', 'Modifier'], { moduleId: MODULE, form: FORM, update_datasource: 1 }),
  // It works on the view that was opened last, which may have been a dialog's.
  sample('updateLocalDatasource', ['One more trip', 'Eine Fahrt mehr', 'Une sortie de plus'], (self) => [
    { flow_type: 'is_current_view', viewId: VIEWS.sampler },
    { flow_type: 'updateLocalDatasource', set_data: [{ [BOAT.trips]: { comparison: '+1' } }] },
    say(
      'Please open this view anew',
      'Bitte diese Ansicht neu öffnen',
      'Veuillez rouvrir cette vue',
      on(self, 'onFail'),
    ),
  ]),
  step('delete_dom_row', ['Hide', 'Ausblenden', 'Masquer']),
  step('delete', ['Delete', 'Löschen', 'Supprimer'], { moduleId: MODULE }),
];

export const RECORDS: Sample[] = [
  step('form', ['New boat', 'Neues Boot', 'Nouveau bateau'], {
    moduleId: MODULE,
    form: FORM,
    form_data: { [BOAT.trips]: '0' },
  }),
  step('insert', ['Add a canoe', 'Kanu hinzufügen', 'Ajouter un canoë'], newBoat('Kanu')),
  step('loopInsert', ['Add a kayak', 'Kajak hinzufügen', 'Ajouter un kayak'], newBoat('Kajak'), () => [RELOAD_BOATS]),
  sample(
    'queryToForm',
    ['Add a boat, then name it', 'Boot anlegen und benennen', 'Ajouter un bateau et le nommer'],
    () => [
      { flow_type: 'insert', ...newBoat('Pedalo') },
      { flow_type: 'queryToForm', moduleId: MODULE, form: FORM },
    ],
  ),
  step('updateOtherRecord', ['All boats are back', 'Alle Boote sind zurück', 'Tous les bateaux sont rentrés'], {
    moduleId: MODULE,
    update_datasource: 1,
    standIn: { where: OUT, set: { ...FREE, [BOAT.note]: '' } },
  }),
  step('query', ['Count the free boats', 'Freie Boote zählen', 'Compter les bateaux libres'], COUNT_FREE, sayCount),
  step(
    'queryGenerator',
    ['Count by a stored query', 'Mit fester Abfrage zählen', 'Compter par une requête fixe'],
    COUNT_FREE,
    sayCount,
  ),
  step('reloadDatasource', ['Load the boats again', 'Boote neu laden', 'Recharger les bateaux'], RELOAD_BOATS),
];

export const DIALOGS: Sample[] = [
  step(
    'popup',
    ['A message', 'Eine Mitteilung', 'Un message'],
    {
      modal_title: words('Wind warning', 'Windwarnung', 'Avis de vent'),
      modal_text: words(
        'Boats stay near the shore <b>until 16:00</b>.',
        'Boote bleiben <b>bis 16:00</b> am Ufer.',
        'Les bateaux restent près du bord <b>jusqu’à 16:00</b>.',
      ),
      background: 'alert-info',
      alert_icon: 'kesto-icon kesto-icon-info',
      cancel: 1,
      no_cancel_button: 1,
      close_modal_after: 1,
      footer_buttons: [{ ...OK, btn_title: words('Understood', 'Verstanden', 'Compris') }],
    },
    (self) => [say('Thank you', 'Danke', 'Merci', on(self, OK.id)), cancelled(self)],
  ),
  step(
    'are_you_sure',
    ['A question', 'Eine Rückfrage', 'Une question'],
    { customText: words('Cast off?', 'Ablegen?', 'Larguer les amarres ?') },
    (self) => [say('Off we go', 'Los geht’s', 'C’est parti'), cancelled(self)],
  ),
  step(
    'button_modal',
    ['A choice', 'Eine Auswahl', 'Un choix'],
    {
      modal_title: words('For how long?', 'Für wie lange?', 'Pour combien de temps ?'),
      cancel: 1,
      close_modal_after: 1,
      modal_buttons: [
        { id: 'hour', btn_title: words('An hour', 'Eine Stunde', 'Une heure'), btn_icon: 'ion-clock' },
        { id: 'day', btn_title: words('A day', 'Einen Tag', 'Un jour'), btn_icon: 'ion-ios-sunny' },
        { id: 'night', btn_title: words('A night', 'Eine Nacht', 'Une nuit'), btn_icon: 'ion-ios-moon' },
      ].map((choice) => ({ ...choice, btn_class: 'button-new-blue' })),
    },
    (self) =>
      Object.entries({ hour: 20, day: 90, night: 60 }).map(([id, price]) =>
        say(`That is CHF ${price}`, `Das macht CHF ${price}`, `Cela fait CHF ${price}`, on(self, id)),
      ),
  ),
  step(
    'openMenu',
    ['A menu', 'Ein Menü', 'Un menu'],
    {
      values: JSON.stringify([
        { id: 'north', icon: 'ion-arrow-left-c', value: words('North pier', 'Nordsteg', 'Ponton nord') },
        { id: 'south', icon: 'ion-arrow-right-c', value: words('South pier', 'Südsteg', 'Ponton sud') },
      ]),
    },
    (self) => [
      say('Turn left', 'Nach links', 'À gauche', on(self, 'north')),
      say('Turn right', 'Nach rechts', 'À droite', on(self, 'south')),
    ],
  ),
  step(
    'modal_with_view',
    ['A view in a dialog', 'Eine Ansicht im Dialog', 'Une vue dans un dialogue'],
    {
      moduleId: MODULE,
      viewId: VIEWS.jacket,
      modal_title: words('Life jacket', 'Schwimmweste', 'Gilet de sauvetage'),
      cancel: 1,
    },
    (self) => [say('Safe journey', 'Gute Fahrt', 'Bon voyage', on(self, 'triggerSuccess'))],
  ),
  step('pleaseWait', ['Ask to wait', 'Um Geduld bitten', 'Demander de patienter'], {}, () => [
    { flow_type: 'delay', delay: 1 },
    { flow_type: 'pleaseWaitStop' },
  ]),
  sample('pleaseWaitStop', ['Wait for the servers', 'Auf die Server warten', 'Attendre les serveurs'], (self) => [
    { flow_type: 'query', noLoader: 1, ...COUNT_FREE },
    { flow_type: 'pleaseWaitStop' },
    ...sayCount(self),
    { flow_type: 'pleaseWait', flow_chain: '', flow_condition: '' },
  ]),
];

/** These stand in the dialog that `modal_with_view` opens. */
export const IN_A_DIALOG: Sample[] = [
  sample('triggerSuccess', ['I’m wearing one', 'Ich trage eine', 'J’en porte un'], () => [
    { flow_type: 'close_last_modal' },
    { flow_type: 'triggerSuccess' },
  ]),
  step('close_last_modal', ['Not now', 'Nicht jetzt', 'Pas maintenant']),
];

export const WAYS: Sample[] = [
  step('loadView', ['Another view', 'Eine andere Ansicht', 'Une autre vue'], {
    ...HARBOUR,
    urlMapping: [{ pier: { comparison: '4' } }],
  }),
  sample('mobile_swiper', ['A view as a page', 'Eine Ansicht als Seite', 'Une vue comme page'], () => [
    { flow_type: 'close_last_modal', closeAll: 1 },
    { flow_type: 'loadView', ...HARBOUR, mobile_swiper: 1, urlMapping: [{ pier: { comparison: '5' } }] },
  ]),
  step('reloadView', ['Draw this view again', 'Ansicht neu zeichnen', 'Redessiner cette vue'], {
    viewId: VIEWS.sampler,
  }),
  step(
    'is_current_view',
    ['Is this the newest view?', 'Ist dies die neuste Ansicht?', 'Est-ce la dernière vue ?'],
    { viewId: VIEWS.sampler },
    (self) => [
      say('It is', 'Ja, das ist sie', 'Oui, c’est elle'),
      say(
        'Another was opened since',
        'Seither wurde eine andere geöffnet',
        'Une autre a été ouverte depuis',
        on(self, 'onFail'),
      ),
    ],
  ),
  step('uriMapping', ['Remember pier 7', 'Steg 7 merken', 'Retenir le ponton 7'], setParameter('pier', '7'), () => [
    say('Pier {pier (URI:pier:::)}', 'Steg {pier (URI:pier:::)}', 'Ponton {pier (URI:pier:::)}'),
  ]),
  step(
    'uriCompare',
    ['Is it pier 7?', 'Ist es Steg 7?', 'Est-ce le ponton 7 ?'],
    { uriCompare: [{ pier: { operator: 'equal', comparison: '7' } }] },
    (self) => [
      say('It is pier 7', 'Es ist Steg 7', 'C’est le ponton 7'),
      say('It is not pier 7', 'Es ist nicht Steg 7', 'Ce n’est pas le ponton 7', on(self, 'onFail')),
    ],
  ),
  step('openPage', ['To the drinks', 'Zu den Getränken', 'Vers les boissons'], { page: 53 }, () => [
    { flow_type: 'close_last_modal', closeAll: 1 },
  ]),
  step('openLink', ['Open a picture', 'Ein Bild öffnen', 'Ouvrir une image'], {
    link: 'http://demo.localhost:8100/media/demo/boat.svg',
    other_tab: 1,
  }),
  step('call', ['Call the harbour', 'Den Hafen anrufen', 'Appeler le port'], { phone: `{phone (LET:${MODULE}:1::)}` }),
  step('changeLanguage', ['Another language', 'Eine andere Sprache', 'Une autre langue']),
  step('errorPage', ['An error page', 'Eine Fehlerseite', 'Une page d’erreur'], {
    errorMessage: words('The harbour is closed', 'Der Hafen ist geschlossen', 'Le port est fermé'),
  }),
];

/** This stands in the view that `loadView` opens. */
export const ON_A_PAGE: Sample[] = [
  step('deleteSwiperSlide', ['One page back', 'Eine Seite zurück', 'Une page en arrière']),
];

export const DOCUMENTS: Sample[] = [
  step(
    'generate_pdf',
    ['Price list', 'Preisliste', 'Liste des prix'],
    { standIn: { html: '<h1>Boats: CHF 20 / h</h1>' } },
    offerDocument,
  ),
  step(
    'pdf_with_signature',
    ['Sign the terms', 'Bedingungen unterschreiben', 'Signer les conditions'],
    {
      standIn: {
        html: '<h3>Terms of hire</h3><p>I wear a life jacket, and am back by 17:00.</p><h3>Mietbedingungen</h3><p>Ich trage eine Schwimmweste und bin bis 17:00 zurück.</p>',
        styles: ['h3{color:#06796f}'],
      },
    },
    (self) => [...offerDocument(self), cancelled(self)],
  ),
  step(
    'pdf_of_view',
    ['Sign this view', 'Diese Ansicht unterschreiben', 'Signer cette vue'],
    { signature: 1 },
    offerDocument,
  ),
  step('view_to_excel', ['The boats as a sheet', 'Die Boote als Tabelle', 'Les bateaux en tableau']),
  step('print', ['Print this view', 'Diese Ansicht drucken', 'Imprimer cette vue']),
  step('email', ['Send a mail', 'Eine E-Mail senden', 'Envoyer un e-mail'], {
    input_email: 1,
    show_toast: 1,
    standIn: { mail: true },
  }),
];

const signInFirst = (self: string): Row =>
  say('Please sign in first', 'Bitte zuerst anmelden', 'Veuillez d’abord vous connecter', on(self, 'onError'));

export const CONTROL: Sample[] = [
  step('isLoggedIn', ['Am I signed in?', 'Bin ich angemeldet?', 'Suis-je connecté ?'], {}, (self) => [
    say('You are signed in', 'Du bist angemeldet', 'Vous êtes connecté'),
    signInFirst(self),
  ]),
  step('loginButton', ['Sign in', 'Anmelden', 'Se connecter'], {}, (self) => [
    say('Welcome aboard', 'Willkommen an Bord', 'Bienvenue à bord'),
    cancelled(self),
  ]),
  step(
    'profileInformation',
    ['Complete my profile', 'Mein Profil ergänzen', 'Compléter mon profil'],
    { displayName: 1, city: 1 },
    (self) => [
      say('Your profile is complete', 'Dein Profil ist vollständig', 'Votre profil est complet'),
      signInFirst(self),
      cancelled(self),
    ],
  ),
  // A browser has no scanner for it, and reads the parameter.
  sample('QrCodeDataReader', ['Scan a ticket', 'Ein Billett scannen', 'Scanner un billet'], (self) => [
    setParameter('ticket', '{"seat":"12"}'),
    { flow_type: 'QrCodeDataReader', fallback_uri_parameter: 'ticket' },
    say(
      `Seat {seat (W::${self}:${self}2:seat)}`,
      `Platz {seat (W::${self}:${self}2:seat)}`,
      `Place {seat (W::${self}:${self}2:seat)}`,
    ),
  ]),
  step('delay', ['Wait a second', 'Eine Sekunde warten', 'Attendre une seconde'], { delay: 1 }, () => [
    say('Time is up', 'Die Zeit ist um', 'C’est l’heure'),
  ]),
  sample('otherFlow', ['Jump to another step', 'Zu einem anderen Schritt', 'Vers une autre étape'], (self) => [
    { flow_type: 'otherFlow', otherFlowId: `${self}2` },
    say('Jumped', 'Gesprungen', 'Sauté', { flow_condition: 'never' }),
  ]),
  step('otherWorkflow', ['Book the spa', 'Das Spa buchen', 'Réserver le spa'], { moduleId: '3', workflowId: '43' }),
];

/** Modules that the servers don't hand to everybody. */
export const CLOSED: Sample[] = [
  sample('98', ['For members', 'Für Mitglieder', 'Pour les membres'], () => [
    { flow_type: 'loadView', moduleId: MODULE, viewId: VIEWS.members },
  ]),
  sample('99', ['For the owner', 'Für die Geschäftsleitung', 'Pour la direction'], () => [
    { flow_type: 'loadView', moduleId: MODULE, viewId: VIEWS.owner },
  ]),
];

const ofSpa = (workflowId: string, title: Title, ...before: Row[]): Sample =>
  sample(workflowId, title, () => [...before, { flow_type: 'otherWorkflow', moduleId: '3', workflowId }]);

/** The spa's workflows that have no button in the spa: those for a booking, and the others. */
export const ON_A_BOOKING: Sample[] = [
  ofSpa('54', ['Edit', 'Ändern', 'Modifier']),
  ofSpa('52', ['Delete', 'Löschen', 'Supprimer']),
];

export const SPA: Sample[] = [
  sample('12', ['The table of bookings', 'Die Tabelle der Buchungen', 'Le tableau des réservations'], () => [
    { flow_type: 'loadView', moduleId: '3', viewId: '12' },
  ]),
  ofSpa(
    '49',
    ['Scan a guest', 'Einen Gast scannen', 'Scanner un client'],
    setParameter('code', '{"name":"Mia Keller"}'),
  ),
  ofSpa(
    '50',
    ['Leave for the start page', 'Zur Startseite wechseln', 'Vers la page d’accueil'],
    setParameter('next', '/'),
  ),
  ofSpa('51', ['Add a walk-in', 'Laufkundschaft eintragen', 'Ajouter un client de passage']),
  ofSpa('53', ['Finish all bookings', 'Alle Buchungen abschliessen', 'Terminer toutes les réservations']),
  ofSpa('55', [
    'Add a walk-in, then edit it',
    'Laufkundschaft eintragen und ändern',
    'Ajouter un client de passage et le modifier',
  ]),
  ofSpa('56', ['File the price list', 'Preisliste ablegen', 'Classer la liste des prix']),
  ofSpa('57', ['File this view', 'Diese Ansicht ablegen', 'Classer cette vue']),
  ofSpa('58', ['The rooms', 'Die Räume', 'Les salles']),
];
