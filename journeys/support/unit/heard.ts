const { attachShadow } = Element.prototype;
let words: ShadowRoot | undefined;

// The root that holds them is closed: only its making shows it.
Element.prototype.attachShadow = function (options) {
  words = attachShadow.call(this, options);
  return words;
};

/** What screen readers were told in the last seconds. */
export const heard = (): string[] => Array.from(words?.children ?? [], ({ textContent }) => textContent);
