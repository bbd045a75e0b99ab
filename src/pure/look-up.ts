import { own } from './own';

/** The value of one code; without a code the whole table, as a copy that the caller may change. */
export interface LookUp {
  (code?: ''): Record<string, string>;
  (code: string): string | undefined;
}

export function lookUp(table: Record<string, string>): LookUp {
  return (code?: string): any => (code ? own(table, code) : { ...table });
}
