import styles from '../../deferred/pickers/rich-text/editor/editor.css?inline';

export { createEditor } from '../../deferred/pickers/rich-text/editor';

// Before the sheets of plug-ins and of the business, which win.
$('<style>').text(styles).insertAfter('#deferred-style');
