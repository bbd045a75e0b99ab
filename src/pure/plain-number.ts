/** Whether a text can become a number unharmed: short enough to lose no digit, and without the zero of a phone number. */
export const isPlainNumber = (text: string): boolean => /^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(text);
