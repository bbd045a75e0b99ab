/** How often a transfer is looked at, and how long it may stand still while the platform answers. */
const CHECK = 5000;
const PATIENCE = 120_000;

export interface Transfer {
  percent: number;
  isOver: boolean;
}

/**
 * Tells when a transfer is stuck: a slow connection may take its time, a lost one has failed. With `worksOffline` the
 * page learns of the loss first.
 */
export function watchTransfer(transfer: Transfer, worksOffline: boolean, onStuck: () => void): void {
  let { percent } = transfer;
  let since = Date.now();
  const wait = (): void => void setTimeout(look, CHECK);
  const look = (): void => {
    if (transfer.isOver || transfer.percent >= 100) return;
    if (transfer.percent !== percent) {
      percent = transfer.percent;
      since = Date.now();
      wait();
    } else if (Date.now() - since >= PATIENCE) onStuck();
    else kesto_is_offline(true, pinged, worksOffline);
  };
  const pinged = (isReachable: boolean): void => {
    if (isReachable || transfer.percent !== percent) wait();
    else onStuck();
  };
  wait();
}
