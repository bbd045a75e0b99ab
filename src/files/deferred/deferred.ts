import glyphs from '../../deferred/ui/glyphs.css?inline';
import { shared } from '../shared';
import styles from './deferred.css?inline';

export { members } from '../../deferred';

Object.assign($SHARED, shared);

// Right behind the library's sheet: those of plug-ins and of the business come later, and win.
const sheet = $('<style id="deferred-style">').text(styles);
$('#deferred-style').remove();
if (!$('#library-style').after(sheet).length) sheet.prependTo(document.head);

// In front of it, as the fonts' own sheets stand at its top.
$('#glyph-style').remove();
$('<style id="glyph-style">').text(glyphs).insertBefore($('#library-style').add(sheet).first());
