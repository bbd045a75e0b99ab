import { safeMarkup } from '../../library/core/safe-markup';
import { ask } from '../../library/server/ask';
import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';

const TEXT = 'kesto-htmlgen-ele';
const PENDING = 'data-pending-translator-id';

/** Lets the servers translate designed text blocks that have no text in the active language. */
export const htmlGenerator = {
  translator(container: any): void {
    const pending: Record<string, string> = {};
    let direction: { source: string; target: string } | undefined;

    for (const mark of $(container).find('kesto-translator').get()) {
      const { source = '', target = '' } = mark.dataset;
      const block = $(mark).parent().parent().parent();
      const original = missingTranslation(block, source, target);
      if (!original) continue;
      block.children(TEXT).html(safeMarkup(original, 'document'));
      if (!hasWords(original)) {
        mark.remove();
        continue;
      }
      const id = random.string(8);
      block.addClass('is-translating').attr(PENDING, id);
      pending[id] = original;
      direction ??= { source, target };
    }
    if (!direction) return;

    ask({
      target: 'HtmlGenerator/BulkTranslator',
      fields: { ...direction, format: 'html', q: JSON.stringify(pending) },
      answered({ result }) {
        for (const [id, original] of Object.entries(pending)) {
          const block = $(`[${PENDING}="${id}"]`);
          block.children(TEXT).html(safeMarkup(translated(result?.[id]) ?? original, 'document'));
          block.removeClass('is-translating').removeAttr(PENDING);
        }
      },
    });
  },
};

/** The text to translate, when the block has one and its readers need another. */
function missingTranslation(block: JQuery, source: string, target: string): string | undefined {
  const texts = parseJson(block.children(TEXT).attr('data-locale'));
  const isNeeded = target === languages.activeLang && isUnset(texts[target]) && !isUnset(texts[source]);
  return isNeeded ? texts[source] : undefined;
}

/** Captions of pictures stay as they are. */
function hasWords(markup: string): boolean {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const caption of body.querySelectorAll('figcaption')) caption.remove();
  return /\S/.test(body.textContent ?? '');
}

/** Swiss readers write "ss". */
function translated(entry: any): string | undefined {
  const text = entry?.data?.translations?.[0]?.translatedText;
  return typeof text === 'string' ? text.replace(/\\/g, '').replace(/ß/g, 'ss') : undefined;
}
