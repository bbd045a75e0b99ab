import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { part } from '../../ui/elements/part';
import { fitOwnersMarkup } from '../owners-markup';

/** Code with this in its links is spam, and shows as such. */
const SPAM = /lan=facebook/i;

/** Runs the owner's own code inside the article, and anew when that has another one for the language. */
export function codeMounted(this: any): void {
  const { otherOpts, disabled, id_menu } = this;
  const options = parseJson(otherOpts);
  const written = String((options.type === 'src' ? options.src : textOf(options)) ?? '');
  const earlier = $(this.$el).children('.code-container');
  if (earlier.data('written') === written) return;
  earlier.remove();
  if (isOn(disabled)) return;
  const block = part('div', 'code-container', { class: 'code-container', 'data-designer-label': 'Code Container' });
  $(this.$el).append(block.data('written', written));

  if (options.type === 'src') {
    const script = document.createElement('script');
    script.src = written;
    block[0].append(script);
    return;
  }
  const code = SPAM.test(written) ? 'spam' : written;
  // `$el` is how the code reaches its article.
  const article = `$('.kesto-element-articles[data-id=${id_menu}]')`;
  block.prepend(code.replace(/<br>/g, ' ').replace(/\$el/g, () => article));
  fitOwnersMarkup(block);
}

function textOf({ code, is_multilanguage, code_multilanguage }: Record<string, any>): unknown {
  if (is_multilanguage !== 1) return code;
  const texts = parseJson(code_multilanguage);
  return own(texts, languages.activeLang) || own(texts, 'en');
}
