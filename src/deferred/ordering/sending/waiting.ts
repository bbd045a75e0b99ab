import { modal } from '../../../library/ui/modal';
import { guarded } from '../../../pure/run-all';

const DONE = 'kesto-icon kesto-icon-ok';

/** Covers the page with these words until the answer is there. */
export async function whileWaiting<Answer>(words: string, icon: string, answer: Promise<Answer>): Promise<Answer> {
  const dialog = guarded(() => modal.templates.please_wait(words, '', '', false, [icon, DONE]));
  dialog?.attr('data-awaits-order', 1);
  try {
    return await answer;
  } finally {
    if (dialog) modal.close(dialog);
  }
}
