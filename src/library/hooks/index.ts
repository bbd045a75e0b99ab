import { kesto_extend_bottom_top_profile } from '../content/bars/plugin-entry';
import { messages } from './messages';
import { kesto_unbind_links } from './outside-links';
import { queries } from './queries';
import { registrations } from './registrations';
import { savedState } from './saved-state';
import { templates } from './templates';

/** What plug-ins may call to extend the app, beside the general hooks of the script "basic". */
export const hooks = {
  ...registrations,
  ...queries,
  kesto_unbind_links,
  ...templates,
  kesto_extend_bottom_top_profile,
  ...savedState,
  ...messages,
};
