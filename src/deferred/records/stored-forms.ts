import { own } from '../../pure/own';
import type { Columns, Group } from '../forms/definition';

/** A form as the servers define it. */
export interface ServerForm {
  struct: Columns;
  groups?: Record<string, Group>;
  opts: Record<string, any>;
}

/** Kept for the life of the page, from its first opening on. Nobody writes to it. */
export const storedForm = (name: string): ServerForm | undefined => own(localForms, name);
