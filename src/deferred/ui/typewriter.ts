/** Types a text into an input, as unevenly as a person would. */
export function typewriter(element: JQuery | HTMLElement, text: string): void {
  const input = $(element).val('');
  const signs = input.length ? [...String(text)] : [];
  const next = (): void => {
    if (signs.length) setTimeout(type, random.maxNumber(100, 400));
  };
  const type = (): void => {
    input.val(`${input.val()}${signs.shift()}`);
    next();
  };
  next();
}
