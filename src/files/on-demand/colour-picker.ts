import Coloris from '@melloware/coloris';
import packageStyles from '@melloware/coloris/dist/coloris.css?inline';
import styles from '../../deferred/pickers/colour/panel.css?inline';
import { addStyles } from '../../pure/deferred-script';

export { Coloris };

addStyles(packageStyles + styles);
Coloris.init();
