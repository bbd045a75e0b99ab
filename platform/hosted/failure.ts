/** What a caller did wrong: the status, as HTTP counts them, and the reason go back to it. */
export class Failure extends Error {
  constructor(
    readonly status: number,
    message: string,
    /** The database protocol's own word for it, by which the client decides what to do. */
    readonly code = 'invalid_request',
  ) {
    super(message);
  }
}
