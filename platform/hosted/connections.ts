import type { Server } from 'node:http';
import type { Socket } from 'node:net';

/** The open connections of a server, so that it can play dead. */
export class Connections {
  readonly #open = new Set<Socket>();
  #isDown = false;

  constructor(server: Server) {
    server.on('connection', (connection) => {
      this.#open.add(connection);
      connection.once('close', () => this.#open.delete(connection));
      if (this.#isDown) connection.destroy();
    });
  }

  setDown(isDown: boolean): void {
    this.#isDown = isDown;
    if (isDown) for (const connection of this.#open) connection.destroy();
  }
}
