import { badge } from '../../../../library/ui/elements/display/badge';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { toast } from '../../../../library/ui/toast';
import { escapeHtml } from '../../../../pure/escape-html';
import { translate } from '../../../services/translate';
import { popover } from '../../../ui/popover';
import { withBreakTags, withLineBreaks } from '../line-breaks';
import { languageName, languageOf, textOf } from './texts';

const MARKS = {
  ready: 'kesto-icon kesto-icon-globe-2',
  loading: 'ion-loop rotating',
  done: 'kesto-icon kesto-icon-ok-2',
};
const DONE_TIME = 1500;

/** Offers to fill one language from another, each given by its button. Whatever goes wrong, the text there stays. */
export function translateBadge(from: JQuery, to: JQuery, isRich: boolean, translated: (text: string) => void): JQuery {
  const [source, target] = [languageOf(from), languageOf(to)];
  const names = [source, target].map(languageName);
  const direction = names.map(escapeHtml).join(` ${icon(icons.arrowright)} `);
  const mark = newElement('i', '', MARKS.ready);
  const button = badge('button-blue', [mark, newElement('span', direction)], ask, {
    'aria-label': `${label('translate')}: ${names.join(' → ')}`,
  });
  popover.tip(button, 'bottom', `${label('click_here_to_translate')} ${direction}`);
  return div('inline-block button-small m-0 p-0 auto-translate', button);

  function show(state: keyof typeof MARKS): void {
    mark.attr('class', MARKS[state]);
    button.toggleClass('loading', state !== 'ready').attr('aria-busy', String(state === 'loading'));
  }

  function giveUp(reason: string): void {
    show('ready');
    toast.new(escapeHtml(reason), icons.close, 'danger');
  }

  function ask(): void {
    if (button.hasClass('loading')) return;
    const [text, replaced] = [textOf(from).replace(/—/g, '-'), textOf(to)];
    if (!text) {
      giveUp(`${label('Missing')} ${names[0]}`);
      return;
    }
    const failed = (): void => giveUp(label('translation_failed'));
    const answered = (_data: unknown, translation: string): void => {
      if (!translation) failed();
      // Who has written on meanwhile keeps their own words.
      else if (textOf(to) !== replaced) show('ready');
      else {
        show('done');
        setTimeout(() => show('ready'), DONE_TIME);
        translated(isRich ? translation : withBreakTags(translation));
      }
    };
    show('loading');
    // In rich text a line break is only a blank: its tags must stay.
    translate.translate(isRich ? text : withLineBreaks(text), source, target, answered, failed);
  }
}
