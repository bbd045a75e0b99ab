/**
 * Shows the rich text editor filled, empty and disabled.
 */
const { div, label: formBlock, textarea } = vrel.ele;

/**
 * The attributes are set before the editor is made from the textarea. They come after the label,
 * so a caller can replace `aria-label`.
 */
function field(title: string, markup: string, attributes = {}): JQuery {
  const area = textarea(title, markup).attr({ 'aria-label': title, ...attributes });
  return formBlock('100%', title).append(vrel.plugins.richText(area).element);
}

export const richTexts = (): JQuery[] =>
  [
    field('Description', 'Contains fish and gluten.<br>Ask us about <b>allergens</b>.'),
    field('Recipe', '', { placeholder: 'How is it made?', 'aria-invalid': true }),
    field('Terms', '<ul><li>Can’t be <a href="#">changed</a></li></ul>', { disabled: true }),
  ].map((block) => div('kit-column', block));
