// The widgets find each other on `$`, so each needs those before it.
import 'jquery-ui/ui/version';
import 'jquery-ui/ui/widget';
import 'jquery-ui/ui/data';
import 'jquery-ui/ui/plugin';
import 'jquery-ui/ui/scroll-parent';
import 'jquery-ui/ui/disable-selection';
import 'jquery-ui/ui/widgets/mouse';
import 'jquery-ui/ui/widgets/draggable';
import 'jquery-ui/ui/widgets/resizable';
import styles from '../../deferred/pickers/design-handles/handles/handles.css?inline';
import { addStyles } from '../../pure/deferred-script';

export { addMoving } from '../../deferred/pickers/design-handles/handles/move';
export { addResizing } from '../../deferred/pickers/design-handles/handles/resize';
export { addRotating, addRounding } from '../../deferred/pickers/design-handles/handles/shape';

addStyles(styles);
