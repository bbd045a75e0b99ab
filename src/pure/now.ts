/** In Unix seconds, as all stored moments are. */
export const now = (): number => Math.floor(Date.now() / 1000);
