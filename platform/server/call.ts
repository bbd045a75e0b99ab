import type { IncomingHttpHeaders } from 'node:http';
import type { App } from '../business/apps';
import type { State } from '../state';
import type { Form } from './form';

/** A request as its handler sees it. */
export interface Call {
  state: State;
  /** As the client wrote it, with the port. */
  host: string;
  path: string;
  /** What stood in place of the stars of the route. */
  matched: string[];
  headers: IncomingHttpHeaders;
  form: Form;
  /** The app that is meant, if there is one. */
  app?: App;
}
