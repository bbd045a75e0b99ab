import styles from './tools.css?inline';

export { members } from '../../deferred/tools';

$('#tools-style').remove();
$('<style id="tools-style">').text(styles).insertAfter('#deferred-style');
