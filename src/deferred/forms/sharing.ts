import { Database } from '../../library/identity/database';
import { firebase } from '../../library/identity/firebase';
import { findBlock } from './blocks';
import type { Form } from './form';
import { startSave, wholeForm } from './saving/save';

/** Several people may look at one form. Plug-ins carry the changes between them; the form only hands itself over. */

export type Shared = (path: string, key: string | null, id: string) => void;

/** Stores the form as it stands under a path that nobody can guess. From now on it tests and uploads nothing. */
export function share(form: Form, args: unknown, done?: Shared): void {
  form.onCollectUploadFiles = false;
  form.onCollectShowErrors = false;
  startSave(form, {
    scope: () => wholeForm(form),
    without: 'password',
    callback(values) {
      const [path, id] = [firebase.getUniqueRefLink(), random.string(5)];
      const cols = JSON.stringify(form.cols, (_key, part) => (part?.type === 'password' ? undefined : part));
      const record = { data: JSON.stringify(values), cols, title: form.title, focusing: form.focusing, args, id };
      new Database().expose().create(path, record, (key) => {
        form.shared = true;
        if (done) done(path, key, id);
      });
    },
  });
}

/** Shows each second where the others are at work. The timer ends with the form. */
export function followFocus(form: Form, id: string): number {
  form.focus_id = id;
  form.focusing[id] = {};
  let marked = $();
  return window.setInterval(() => {
    marked.removeClass('share-focused').removeAttr('data-focus-by');
    marked = $();
    for (const [place, key] of Object.values(form.focusing).entries()) {
      const block = typeof key === 'string' && findBlock(form, key);
      if (block) marked = marked.add($(block).addClass('share-focused').attr('data-focus-by', place));
    }
  }, 1000);
}
