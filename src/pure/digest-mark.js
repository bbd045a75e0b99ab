/**
 * The few letters of a digest that stand in a file's address. A changed file is then another address, so browsers may
 * keep each for ever. Plain script, because the build writes addresses too.
 * @param {string} digest
 */
export const digestMark = (digest) => digest.slice('sha256-'.length).replace(/\W/g, '').slice(0, 8);
