/*
 * Keeps a design as JSON text in the data-val attribute of a holder element: render fills it, the
 * designer's save overwrites it and collect reads it. Where the designer is loaded, a button opens
 * it with the stored design; elsewhere a preview is drawn from the same attribute. With nothing
 * stored the attribute is missing, and collect gives undefined.
 */
import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { btn } from '../../../../library/ui/elements/button';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { modal } from '../../../../library/ui/modal';
import { parseJson } from '../../../../pure/json';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { chosenElsewhere } from '../admin-tools';

/** A block that is drawn in the page designer: markup and styles for each size of screen. */
export function render(form: Form): JQuery {
  const stored = form.helpers.getVal();
  const holder = div('htmlgen-holder');
  if (stored) holder.attr('data-val', typeof stored === 'object' ? JSON.stringify(stored) : stored);
  if (!vrel.htmlGenerator?.init) return holder.append(preview(holder), chosenElsewhere());
  const face = [label('launch'), icon(icons.confirm)];
  return holder.append(btn('kesto-btn-new button-kestova-business-sub', face, () => launch(form, holder)));
}

export const collect = (form: Form): string | undefined =>
  form.form_collect.current.find('.htmlgen-holder').attr('data-val');

export const example = '{"html":{"479":"<p>Fish soup</p>"},"styles":{}}';

/** Words and pictures, without the design's styles. A record may come from anybody, so nothing of it runs. */
function preview(holder: JQuery): JQuery {
  const { html } = parseJson(holder.attr('data-val'));
  // Number-like keys come in ascending order, so markup for 479 is taken before that for 1024,
  // unless it is empty.
  const markup = Object.values<string>(html ?? {}).find(Boolean);
  if (!markup) return $();
  const frame = div('htmlgen-preview', safeMarkup(markup), { inert: '' });
  // These texts are put in after the markup has gone through safeMarkup, so each has to go through
  // it by itself.
  for (const text of frame.find('[data-locale]')) text.innerHTML = safeMarkup(getText(text.dataset.locale));
  return frame;
}

function launch(form: Form, holder: JQuery): void {
  const option = optionsOf(form, holder);
  const { html, styles } = parseJson(holder.attr('data-val'));
  const defaultDevice = option('defaultDevice');
  // An empty default size borrows markup: with a default of 768 and only 479 filled, html[768]
  // gets that of 479. This changes the parsed copy alone; the attribute stays as it was until save
  // runs.
  if (defaultDevice && html) html[defaultDevice] ||= html[1024] || html[479];

  const save = (markup: object, newStyles: object): void => {
    holder.attr('data-val', JSON.stringify({ html: markup, styles: newStyles }));
    form.helpers.changed(holder);
  };
  const dialog = holder.closest('.vrelModal');
  // The dialog around the form makes way for the designer, and onClose brings it back.
  if (dialog.length) modal.helpers.hide(dialog);
  vrel.htmlGenerator?.init?.('', '', save, {
    id: 'aaa',
    excludeElements: option('excludeElements'),
    excludeGroups: option('excludeGroups'),
    minimize: false,
    container_width: option('container_width'),
    html,
    styles,
    no_devices: true,
    defaultDevice,
    device: option('device') || defaultDevice || 1024,
    with_sidebar_toggle: true,
    onSaveClose: true,
    onClose: () => dialog.length && modal.helpers.show(dialog),
  });
}
