export { createEditor } from '../../deferred/pickers/code-editor/editor';
