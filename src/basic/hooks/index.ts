import { functions } from './functions';
import { getters } from './getters';
import { kesto_create_global_interval } from './interval';
import { moments } from './moments';
import { registrations } from './registrations';
import { sharedValues } from './shared-values';

/** The general half of what plug-ins may call. The other half comes with the library. */
export const hooks = {
  ...functions,
  ...sharedValues,
  ...moments,
  kesto_create_global_interval,
  ...registrations,
  ...getters,
};
