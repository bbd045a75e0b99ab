let wished: unknown;

/** The dialog that somebody waits for. One that comes late would open over the next, and take what is typed there. */
export const dialogWish = {
  /** Returns the test for whether it is still waited for. An equal wish goes on with the earlier one. */
  make(wish: unknown = {}): () => boolean {
    wished = wish;
    return () => wished === wish;
  },

  /** To be called when people go on somewhere else. */
  drop(): void {
    wished = undefined;
  },
};
