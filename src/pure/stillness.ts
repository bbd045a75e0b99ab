/** Some people are troubled by motion, and have told their device so. */
export const prefersStillness = (): boolean => !!window.matchMedia?.('(prefers-reduced-motion: reduce)').matches;
