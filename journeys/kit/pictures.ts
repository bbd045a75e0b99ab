/*
 * Shows the picture fields of a form in several states, and buttons that open two of the editors
 * in dialogs. `formOf` builds each form around a single column named `picture`; `refused` and
 * `withChooser` prepare it further and hand back only its container. The sample pictures are
 * registered in `pics` at load, before a form refers to them by id.
 */
import type { Column } from '../../src/deferred/forms/definition';

const { btn, div, img } = vrel.ele;

const demo = (name: string): string => `${location.origin}/media/demo/${name}.svg`;
const OFFERED = ['restaurant', 'room', 'boat', 'spa'].map(demo);
const CROP = { type: 'croppie', label: 'Picture', crop_width: 400, crop_height: 300, container_height: 320 };

// These ids are what the gallery fields store and what the chooser below returns.
Object.assign(pics, { 901: demo('massage'), 902: demo('restaurant') });

/**
 * The column is spread last, so it can replace `edit` and `formWidth`. On saving, a missing or
 * empty `picture` is reported as no change.
 */
function formOf(column: Column, stored?: unknown, options = {}) {
  const saved = ({ picture }: { picture?: string }): void => {
    form.close();
    vrel.modal.new('Saved', picture ? img(picture).addClass('w-100') : 'Nothing has changed.', true);
  };
  const columns = { picture: { edit: 1, formWidth: '100%', ...column } };
  const all = { container_no_padding: true, ...options };
  const form = new vrel.form('Picture', columns, { picture: stored }, '', saved, true, all);
  return form;
}

/**
 * Nothing is stored and the field is required, so collecting at once brings out the form's refusal
 * without a click.
 */
function refused(column: Column): JQuery {
  const form = formOf({ ...column, required: 1 });
  form.firstCollectNoErrors = true;
  form.collect();
  return form.container;
}

/** The administrators' chooser is not ours: this one takes turns between two pictures. */
function withChooser(stored: number | ''): JQuery {
  // Each field counts for itself: `turn++` yields 0, 1, 2, so the ids go 901, 902, 901.
  let turn = 0;
  const gallerio = { show: (_gallery: string, chosen: (id: number) => void) => chosen(901 + (turn++ % 2)) };
  // The chooser stands in `vrel` only while this form is built and is taken away right after, so
  // forms built later don't find it.
  Object.assign(vrel, { gallerio });
  const { container } = formOf({ type: 'gallery', label: 'From the gallery' }, stored);
  Object.assign(vrel, { gallerio: undefined });
  return container;
}

export const pictures = (): JQuery[] => {
  const opening = (name: string, column: Column, options = {}): JQuery =>
    btn('button-white', name, () => formOf(column, OFFERED[0], options).show());
  const states = [
    formOf({ ...CROP, src_list: OFFERED }, OFFERED[0]).container,
    formOf({ ...CROP, src_list: OFFERED }).container,
    refused({ ...CROP, label: 'Photo' }),
    formOf({ type: 'gallery', label: 'From the gallery' }, 901).container,
    withChooser(902),
    withChooser(''),
    vrel.plugins.frameCropper.ele('circle', '100%', 240, 160, 160, OFFERED[3], '', {}),
  ];
  return [
    opening('Crop a picture', { ...CROP, src_list: OFFERED }),
    opening('Edit a picture', { type: 'edit_pic', noLabel: 1 }, { width: 1200 }),
    div(
      'kit-states',
      states.map((state) => div('', state)),
    ),
  ];
};
