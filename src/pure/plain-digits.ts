/** Arabic and Persian keyboards type digits and decimal signs of their own: "١٢٫٥" is 12.5. */
export const plainDigits = (text: string): string =>
  text
    .replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/\u066b/g, '.')
    .replace(/\u060c/g, ',');
