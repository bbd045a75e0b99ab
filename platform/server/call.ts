import type { IncomingHttpHeaders } from 'node:http';
import { type App, appByKey } from '../business/apps';
import { Failure } from '../hosted/failure';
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
  /** Where the request comes from. */
  ip: string;
  form: Form;
  /** The app that is meant, if there is one. */
  app?: App;
}

export function appOf({ app }: Call): App {
  if (!app) throw new Failure(404, 'Unknown app');
  return app;
}

/** The app whose key stands in this field of the request, whichever host is asked. */
export const namedApp = (call: Call, field: string): App =>
  appOf({ ...call, app: appByKey(call.state.apps, call.form.text(field)) });
