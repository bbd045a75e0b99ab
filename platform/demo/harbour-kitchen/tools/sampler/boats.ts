import type { Row } from '../../../../business/content';
import { words } from '../designer';

export const MODULE = '6';
export const VIEWS = { sampler: '60', harbour: '61', jacket: '62', members: '63', owner: '64' };
export const FORM = '1';

const key = (column: string): string => `_custom_module_${MODULE}_${column}`;
export const BOAT = { name: key('name'), status: key('status'), trips: key('trips'), note: key('note') };

const column = (name: string, type: string, label: string, more: Row = {}): Row => ({
  [name]: { name, target: name, type, label, new: 1, edit: 1, ...more },
});

export const cols: Row = {
  ...column(BOAT.name, 'text', words('Boat', 'Boot', 'Bateau'), { required: 1 }),
  ...column(BOAT.status, 'select', words('Status', 'Status', 'Statut'), {
    values: { free: words('Free', 'Frei', 'Libre'), out: words('Hired out', 'Vermietet', 'Loué') },
    defaultValue: 'free',
  }),
  ...column(BOAT.trips, 'number', words('Trips', 'Fahrten', 'Sorties')),
  ...column(BOAT.note, 'text', words('Back at', 'Zurück um', 'De retour à')),
};

const boat = (id: string, name: string, trips: string): Row => ({
  [id]: { id, [BOAT.name]: name, [BOAT.status]: 'free', [BOAT.trips]: trips, [BOAT.note]: '' },
});

export const rows: Row = { ...boat('1', 'Albatros', '12'), ...boat('2', 'Luna', '7') };

const toast = (...said: Parameters<typeof words>): string =>
  `vrel.toast.new(vrel.helpers.getText(${words(...said)}), 'ion-checkmark')`;

/** With all that a definition may add to its columns: a field that isn't saved, a button, and code after a save. */
export const form: Row = {
  struct: cols,
  opts: {
    title: words('Boat', 'Boot', 'Bateau'),
    attach: {
      cols: {
        checked: {
          type: 'boolean',
          label: words('I have checked the boat', 'Ich habe das Boot geprüft', 'J’ai contrôlé le bateau'),
          new: 1,
          edit: 1,
          insertAfter: BOAT.name,
        },
      },
    },
    top_buttons: {
      number: {
        class: 'button-grey',
        label: words('Number', 'Nummer', 'Numéro'),
        condition: 'isEdit',
        click: "vrel.toast.new('# ' + $$id$$, 'ion-information-circled')",
      },
    },
    onSave: {
      onInsert: { exec: toast('The boat is in the harbour', 'Das Boot liegt im Hafen', 'Le bateau est au port') },
      onEdit: { exec: toast('The boat is saved', 'Das Boot ist gespeichert', 'Le bateau est enregistré') },
    },
  },
};
