import styles from '../../deferred/pickers/rich-text/editor/editor.css?inline';
import { addStyles } from '../../pure/deferred-script';

export { createEditor } from '../../deferred/pickers/rich-text/editor';

addStyles(styles);
