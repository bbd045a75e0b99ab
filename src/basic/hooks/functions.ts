import { isUnset } from '../../pure/nothing';
import { registered, registry } from '../../pure/registry';

type Fn = (...args: any[]) => any;

/** Functions that plug-ins offer to the app and to each other, by plug-in and name. */
export const functions = {
  /** The fourth argument is kept beside the function; nobody reads it. */
  kesto_register_function(plugin: string, name: string, fn: Fn, args?: unknown): void {
    registry('$KESTO_REGISTER_FUNCTION', plugin)[name] = { fn, args };
  },

  /** What the function returns, or the empty text when nobody offers it: most callers can do without. */
  kesto_call_function(plugin: string, name: string, args?: any): any {
    const entry = registered('$KESTO_REGISTER_FUNCTION', plugin, name);
    if (entry) return entry.fn(args);
    if (registered('$KESTO_REGISTER_FUNCTION', plugin))
      console.warn(`You are trying to call a function ${name} inside plugin ${plugin} - But its not exisiting :/`);
    return '';
  },

  kesto_function_exists(plugin: string, name: string): boolean {
    return !!registered('$KESTO_REGISTER_FUNCTION', plugin, name);
  },

  // Around forms and records of one element type. Their readers walk all functions under the plug-in's name.
  kesto_register_orm_before_function(type: string, name: string, fn: Fn): void {
    functions.kesto_register_function(`core-orm-before-${type}`, name, fn);
  },
  kesto_register_content_set_onEdit_function(type: string, name: string, fn: Fn): void {
    functions.kesto_register_function(`core-content-set-onEdit-${type}`, name, fn);
  },
  kesto_register_content_set_forLocalCache_function(type: string, name: string, fn: Fn): void {
    functions.kesto_register_function(`core-content-set-forLocalCache-${type}`, name, fn);
  },
  /** Without a type, for the records of all types. */
  kesto_register_content_set_success_function(name: string, type: string | undefined, fn: Fn): void {
    const plugin = isUnset(type) ? 'core-content-set-success' : `core-content-set-success-${type}`;
    functions.kesto_register_function(plugin, name, fn);
  },
};
