/** Fetches the payment cards that the customer has saved with the platform. */
export function getCreditCards(type: string, ok?: ((cards: any[]) => void) | null, fail?: (() => void) | null): void {
  vrel.query(
    'payments/AppUser/Get',
    false,
    { type },
    (reply) => (reply?.result ? ok?.(reply.result) : fail?.()),
    () => {
      vrel.popup.no_internet();
      fail?.();
    },
    true,
  );
}
