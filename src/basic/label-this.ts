import { labelHtml } from '../pure/label-html';

/** Translates the marked elements of static markup, in the whole page or inside `root`. */
export function label_this<Root>(root?: Root): Root | undefined {
  $((root || document) as any)
    .find('.label_this')
    .each((_index, element) => {
      const marked = $(element);
      const key = marked.attr('text') ?? '';
      if (marked.is('input[type=submit]')) marked.val(label(key));
      else if (marked.is('input:text')) marked.attr('placeholder', label(key));
      else marked.html(labelHtml(key));
    });
  return root;
}
