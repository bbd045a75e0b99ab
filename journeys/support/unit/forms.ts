import { onTestFinished, vi } from 'vitest';
import type { Columns, FormOptions, Values } from '../../../src/deferred/forms/definition';

/**
 * A form in the page of a unit test, with a stored record when it gets `data`. Its columns are texts, drawn for new
 * and stored records, unless they say otherwise.
 */
export function formOf(columns: Columns, { data, ...options }: FormOptions & { data?: Values } = {}) {
  const saved = vi.fn();
  const form = new vrel.form('Booking', drawn(columns), data, '', saved, !!data, options);
  form.save_container.appendTo(document.body);
  onTestFinished(() => {
    vrel.modal.closeAll();
    vrel.toast.closeAll();
    form.save_container.remove();
  });
  const block = (key: string): JQuery =>
    form.save_container.add(form.$HIDDEN_CONTAINER ?? '').find(`[data-col="${key}"]`);
  return {
    form,
    saved,
    block,
    type: (key: string, text: string): void => void block(key).find('input').first().val(text).trigger('keyup'),
    /** What a save hands on; nothing when it is refused. */
    values(): Values | undefined {
      const collected = vi.fn();
      form.collect(collected);
      return collected.mock.lastCall?.[0];
    },
    /** What stands below the fields. */
    errors: (): string[] => Array.from(form.save_container.find('.vrel-form-error'), (line) => line.textContent ?? ''),
  };
}

export function drawn(columns: Columns): Columns {
  const entries = Object.entries(columns).map(([key, column]) => [key, { type: 'text', new: 1, edit: 1, ...column }]);
  return Object.fromEntries(entries);
}

interface FakeUpload {
  content: string | Blob;
  /** Folder, name and ending, as they were asked for. */
  path: string;
  succeed(address: string): void;
  fail(): void;
}

/** The uploads that fields start from now on. Each waits until the test ends it. */
export function fakeUploads(): FakeUpload[] {
  const uploads: FakeUpload[] = [];
  const files = vrel.firebase.files();
  files.upload = (content, _type, succeed, folder, extension, name, fail) => {
    uploads.push({ content, path: `${folder}/${name}${extension || ''}`, succeed, fail: fail as () => void });
  };
  const spy = vi.spyOn(vrel.firebase, 'files').mockReturnValue(files);
  onTestFinished(() => spy.mockRestore());
  return uploads;
}
