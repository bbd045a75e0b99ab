import packageStyles from 'cropperjs/dist/cropper.css?inline';
import styles from '../../deferred/pickers/crop/engine.css?inline';
import { addStyles } from '../../pure/deferred-script';

export { startCropper } from '../../deferred/pickers/crop/engine';
export { applyModel } from '../../deferred/pickers/picture-editor/presets';

addStyles(packageStyles + styles);
