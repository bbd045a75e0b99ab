import packageStyles from 'cropperjs/dist/cropper.css?inline';
import styles from '../../deferred/pickers/crop/engine.css?inline';

export { startCropper } from '../../deferred/pickers/crop/engine';
export { applyModel } from '../../deferred/pickers/picture-editor/presets';

// Before the sheets of plug-ins and of the business, which win.
$('<style>')
  .text(packageStyles + styles)
  .insertAfter('#deferred-style');
