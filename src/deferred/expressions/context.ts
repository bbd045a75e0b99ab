import { deepMerge } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { isSecret } from '../../pure/mask-secrets';
import { isUnset, type Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { registered } from '../../pure/registry';
import { runCode } from './hook-code';

type Key = string | number;

/** A value that only the device can work out. With `pass` the servers are told. */
export interface SystemVariable {
  eval: string;
  pass?: unknown;
}

export const CONTEXT = 'GC-DATA';

/** What workflows know: results of flows, clicked rows, parameters. It travels with every request, and replies add to it. */
export const context = {
  /** Brings parameters and system variables up to date. Earlier ones stay until the context is reset. */
  SetGCData(): void {
    const ofAddress = addressParameters().filter(([name]) => !isSecret(name));
    const passed = Object.entries(vrel.custom_modules.system_variables).filter(([, variable]) => isOn(variable?.pass));
    kesto_register_global_variable(CONTEXT, {
      URI: withOverlay(ofAddress),
      SYS: Object.fromEntries(passed.map(([name]) => [name, systemVariable(name)])),
    });
  },

  /** Merges: what an earlier value at this place has and the new one lacks, stays. */
  PushToGCData(key: Key, subkey: Key, value: unknown): void {
    kesto_register_global_variable(CONTEXT, { [key]: { [subkey]: value } });
  },

  RemoveFromGCData(key: Key, subkey?: Key | Unset): void {
    if (isUnset(subkey)) delete inContext()?.[key];
    else delete inContext(key)?.[subkey];
  },

  /** Drops the results of a workflow. For plug-ins. */
  ResetGCData: (workflowId: Key, subkey?: Key | Unset): void => context.RemoveFromGCData(workflowId, subkey),

  getAllUrlParameters: (): Record<string, any> => withOverlay(addressParameters()),
};

/** What the context holds under these keys, if anything. Looking doesn't bring it into being, and so into requests. */
export function inContext(...keys: Key[]): any {
  return registered('$KESTO_GLOBALS', CONTEXT, ...keys.map(String));
}

/** Nothing when there is no such variable, or its code fails. */
export function systemVariable(name: string): unknown {
  const variable = own(vrel.custom_modules.system_variables, name);
  try {
    return variable && runCode(variable.eval);
  } catch (error) {
    console.warn(`The system variable "${name}" failed.`, error);
    return undefined;
  }
}

const addressParameters = (): [string, string][] => [...new URLSearchParams(location.search)];

/** What a view was opened with wins over the address. */
const withOverlay = (parameters: [string, string][]): Record<string, any> =>
  deepMerge({}, Object.fromEntries(parameters), globalThis.$PARAMETERS);
