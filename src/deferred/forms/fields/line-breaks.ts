/** Texts are stored as markup, and edited with real line breaks. */

export const withLineBreaks = (stored: string): string => stored.replace(/<br>/g, '\n');

export const withBreakTags = (typed: string): string => typed.replace(/\r\n|\r|\n/g, '<br>');
