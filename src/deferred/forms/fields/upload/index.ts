import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { fileUpload } from '../../../ui/file-upload';
import { checks, keptFiles, STORED } from '../../../ui/file-upload/choice';
import { getFileInformation } from '../../../ui/files/chip';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import { storeFirst } from '../../saving/uploads';
import { addressesOf, missingFiles } from './chosen-files';
import { missingScreenshots, screenshotButton, screenshotsIn } from './screenshot';

/** Files that are chosen here and stored by the save, beside those that the record has. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const changed = (): void => form.helpers.changed(tile);
  const tile = fileUpload(form.current.col ?? '', rulesOf(option), null, 'uploadFile', changed).on('click', changed);
  tile.children('input').addClass('upload');
  if (isOn(option('no_upload'))) tile.empty().addClass('without-chooser');
  if (isOn(option('html2canvas'))) tile.append(screenshotButton(form, tile));
  const stored = storedAddresses(form.helpers.getVal(), isOn(option('multiple')));
  return tile.append(stored.map((address) => getFileInformation(address, true)));
}

function rulesOf(option: Options): Record<string, unknown> {
  // A list that nobody has filled may come as "[]", and would refuse every file.
  const kinds = (...keys: string[]): string =>
    keys.flatMap((key) => String(option(key) || '').match(/[^;,\s[\]"]+/g) ?? []).join();
  const rules = {
    accept: kinds('file_type', 'file_custom_types'),
    'data-vrel-accept': kinds('file_accept', 'file_custom_accept'),
    'data-vrel-max': option('file_max_size'),
    'data-vrel-folder': option('upload_folder'),
    'data-vrel-max-width': option('max_width'),
    'data-vrel-max-height': option('max_height'),
    'data-vrel-min-width': option('min_width'),
    'data-vrel-min-height': option('min_height'),
    'data-vrel-no-transparency': isOn(option('no_transparency')) && 1,
    required: isOn(option('required')) && 1,
    multiple: isOn(option('multiple')) && 1,
    order: isOn(option('sort_desc')) && 'desc',
  };
  // As a limit, "0" would refuse every picture.
  return Object.fromEntries(Object.entries(rules).filter(([, rule]) => rule && rule !== '0'));
}

/** A column that once took a single file still holds plain addresses. */
export function storedAddresses(value: unknown, isMultiple: boolean): string[] {
  if (isUnset(value) || value === '[]') return [];
  const isList = typeof value === 'object' || (isMultiple && String(value).startsWith('['));
  return (isList ? Object.values(parseJson(value, false, true)) : [value]).filter(Boolean).map(String);
}

export function collect(form: Form): string {
  if (form.easyCollectActive) return '';
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const inputs = root.find<HTMLInputElement>('input.upload').get();
  awaitChecks(form, inputs);

  const screenshots = screenshotsIn(root);
  const stored = Array.from(root.find(STORED), (chip) => chip.dataset.link);
  const isEmpty = !inputs.flatMap(keptFiles).length && !screenshots.length && !stored.length;
  if (isEmpty && isOn(option('required'))) refuse(form, 'missing_file');
  const original = option('croppie_upload_original_file');
  storeFirst(form, [
    ...missingScreenshots(screenshots),
    ...inputs.flatMap((input) => missingFiles(form, input, original)),
  ]);

  const shots = Array.from(screenshots, (canvas) => canvas.dataset.downloadUrl);
  const addresses = [...inputs.flatMap(addressesOf), ...shots, ...stored].filter(Boolean);
  if (!addresses.length) return '';
  return isOn(option('multiple')) ? JSON.stringify(addresses) : String(addresses[0]);
}

/** A press right after a choice must not store what the checks are about to refuse. */
function awaitChecks(form: Form, inputs: HTMLInputElement[]): void {
  const running = inputs.flatMap((input) => checks.get(input) ?? []);
  if (!running.length || !form.saving) return;
  const { current_callback } = form.form_collect;
  Promise.allSettled(running).then(() => form.steps.collect_data(form.container, 1, current_callback));
  throw new Error('Uploading');
}

export const defaults = { required: false, upload_folder: 'uploads', multiple: false };

export const example = 'https://files.example/o/uploads%2Fk3Vq8ZtR-Z-Menu.pdf';
