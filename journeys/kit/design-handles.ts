/**
 * Attaches the design plugins to sample elements: one card can be moved, resized, rotated and
 * rounded, the other is moved with a lock and resized with an overlay.
 */
const { btn, div } = vrel.ele;

export const designHandles = (): JQuery[] => {
  const { colmdresizer, draggable, radiusable, resizable, rotatable } = vrel.plugins;
  const card = (text: string): JQuery => div('button-grey p-20 m-top-40', text).css({ width: 180, height: 100 });
  const [free, locked] = [card('Today’s special'), card('')];

  draggable.ele(free, '', '', '', '', '', '', { showPos: true });
  resizable.ele(free, true, '', '', '', '', '', '', { showPx: true });
  rotatable.ele(free);
  radiusable.ele(free);
  draggable.ele(locked, '', '', '', '', '', '', { lockable: true });
  resizable.ele(locked, false, '', '', '', '', '', '', { overlay: true });

  // The callback may refer to column, because it runs on a press, long after the constant has been
  // assigned.
  const column = btn('button-white col-md-2', 'Column width', () => colmdresizer(column));
  return [
    div('kit-half', free),
    div('kit-half', locked),
    div('w-100', column),
    div('w-100', vrel.ele.square('Point at me', 'ion-android-restaurant', 3, '', '', '', true)),
  ];
};
