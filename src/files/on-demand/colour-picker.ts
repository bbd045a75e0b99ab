import Coloris from '@melloware/coloris';
import packageStyles from '@melloware/coloris/dist/coloris.css?inline';
import styles from '../../deferred/pickers/colour/panel.css?inline';

export { Coloris };

// Before the sheets of plug-ins and of the business, which win.
$('<style>')
  .text(packageStyles + styles)
  .insertAfter('#deferred-style');
Coloris.init();
