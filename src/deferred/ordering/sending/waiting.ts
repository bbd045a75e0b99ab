import { modal } from '../../../library/ui/modal';
import { guarded } from '../../../pure/run-all';

const DONE = 'kesto-icon kesto-icon-ok';

/** Covers the page with these words until the work is done. What it asks the guest lies above them. */
export async function whileWaiting<Result>(words: string, icon: string, work: () => Promise<Result>): Promise<Result> {
  // A plug-in may have replaced the template, and hand back anything.
  const dialog = guarded(() =>
    modal.templates.please_wait(words, '', '', false, [icon, DONE])?.attr('data-awaits-order', 1),
  );
  try {
    return await work();
  } finally {
    if (dialog) modal.close(dialog);
  }
}
