import { deepMergeLists } from '../../pure/deep-merge';
import { isUnset, type Unset } from '../../pure/nothing';
import { registered, registry } from '../../pure/registry';

/** Values that plug-ins share. A "global" also travels with every request, and its reply may change it. */
export const sharedValues = {
  kesto_register_global_variable(name: string, values?: object | Unset): void {
    const record = sharedValues.kesto_get_global_variable(name);
    if (!isUnset(values)) deepMergeLists(record, values);
  },

  /** The record itself: a change made to it changes the global. */
  kesto_get_global_variable(name: string): Record<string, any> {
    return registry('$KESTO_GLOBALS', name);
  },

  kesto_reset_global_variable(name: string): void {
    delete registry('$KESTO_GLOBALS')[name];
  },

  kesto_register_variable(group: string, name: string, value: unknown): void {
    registry('$KESTO_REGISTER_VARIABLE', group)[name] = value;
  },
  kesto_get_variable(group: string, name: string): any {
    return registered('$KESTO_REGISTER_VARIABLE', group, name);
  },
};
