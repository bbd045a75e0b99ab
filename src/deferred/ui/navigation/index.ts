import { containerWithNavigation } from './container-with-navigation';
import { nav } from './nav';
import { sidePanel } from './side-panel';
import { toggleNav } from './toggle-nav';
import { websiteMobile } from './website-menu';
import { wizardNavigation } from './wizard-navigation';

/** What leads from one view of a screen to another. */
export const navigation = {
  containerWithNavigation,
  menu: { ...sidePanel, templates: { websiteMobile } },
  nav,
  toggleNav,
  wizardNavigation,
};
