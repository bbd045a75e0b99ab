import { modal } from '../../../library/ui/modal';

const DONE = 'kesto-icon kesto-icon-ok';

/** Covers the page with these words until the answer is there. */
export async function whileWaiting<Answer>(words: string, icon: string, answer: Promise<Answer>): Promise<Answer> {
  const dialog = modal.templates.please_wait(words, '', '', false, [icon, DONE]);
  const result = await answer;
  modal.close(dialog);
  return result;
}
