import { shared } from '../shared';
import styles from './deferred.css?inline';

export { members } from '../../deferred';

Object.assign($SHARED, shared);

// Right behind the library's sheet: those of plug-ins and of the business come later, and win.
const sheet = $('<style id="deferred-style">').text(styles);
$('#deferred-style').remove();
if (!$('#library-style').after(sheet).length) sheet.prependTo(document.head);
