import { appLifecycle } from './app';
import { social_terms } from './social-terms';
import { whitelabelModule } from './white-label';

export const modules = { app: appLifecycle, social_terms, whitelabel: whitelabelModule };
