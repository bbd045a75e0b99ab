import { create, edit } from './record-forms';
import { hasWorkflow } from './run-trigger';

export { entry, template } from './entry';

/** What makes a working module of a plug-in's forms alone. */
export const workflows = { hasWorkflow, new: create, edit };
