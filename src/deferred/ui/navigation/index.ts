import { containerWithNavigation } from './container-with-navigation';
import { nav } from './nav';
import { toggleNav } from './toggle-nav';
import { wizardNavigation } from './wizard-navigation';

/** What leads from one view of a screen to another. */
export const navigation = {
  containerWithNavigation,
  nav,
  toggleNav,
  wizardNavigation,
};
