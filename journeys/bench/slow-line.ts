import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

export interface Line {
  bitsPerSecond: number;
  /** Milliseconds. */
  roundTrip: number;
}

const PACKET = 1460;

/**
 * A SOCKS proxy that plays a phone's line to the servers of this machine. All connections share it packet by packet,
 * realtime messages included, which the browser's own throttle lets pass.
 */
export async function startSlowLine(line: Line) {
  const [up, down] = [direction(line), direction(line)];
  const server = createServer({ allowHalfOpen: true }, (browser) => {
    browser.on('error', () => {});
    browser.once('data', () => {
      browser.write(Buffer.from([5, 0]));
      browser.once('data', (wish) => {
        const remote = connect(wish.readUInt16BE(wish.length - 2), '127.0.0.1').on('error', () => {});
        browser.setNoDelay().write(Buffer.from([5, 0, 0, 1, 0, 0, 0, 0, 0, 0]));
        up(browser, remote.setNoDelay());
        down(remote, browser);
      });
    });
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  return { server: `socks5://127.0.0.1:${(server.address() as AddressInfo).port}`, stop: () => server.close() };
}

/** One way of the line: returns what leads a connection over it. The connections take turns. */
function direction({ bitsPerSecond, roundTrip }: Line): (from: Socket, to: Socket) => void {
  const queues = new Map<Socket, (Buffer | 'end')[]>();
  let freeAt = 0;
  let timer: NodeJS.Timeout | undefined;

  const send = (): void => {
    timer = undefined;
    for (const [to, queue] of queues) {
      if (freeAt > performance.now()) break;
      const packet = queue.shift() ?? 'end';
      queues.delete(to);
      if (queue.length) queues.set(to, queue);
      if (packet !== 'end') freeAt += (packet.length * 8000) / bitsPerSecond;
      setTimeout(() => (packet === 'end' ? to.end() : to.write(packet)), roundTrip / 2);
    }
    if (queues.size) timer = setTimeout(send, freeAt - performance.now());
  };
  const enqueue = (to: Socket, packet: Buffer | 'end'): void => {
    if (!queues.size) freeAt = Math.max(freeAt, performance.now());
    queues.set(to, [...(queues.get(to) ?? []), packet]);
    if (!timer) send();
  };
  return (from, to) => {
    from.on('data', (data) => {
      for (let start = 0; start < data.length; start += PACKET) enqueue(to, data.subarray(start, start + PACKET));
    });
    from.on('end', () => enqueue(to, 'end'));
  };
}
