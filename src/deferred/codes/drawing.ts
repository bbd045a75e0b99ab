import { renderSVG } from 'uqr';

export const qrcode = {
  /** The QR code of a text: black on white with its quiet margin, whatever colours the app has. */
  create(text: unknown): JQuery {
    const drawing = $(renderSVG(String(text), { ecc: 'M', border: 4 }));
    drawing.attr({ role: 'img', 'aria-label': label('qr_code'), 'shape-rendering': 'crispEdges' });
    return drawing.css({ width: 280, maxWidth: '100%' });
  },
};
