import { readColour } from '../../../library/ui/read-colour';
import { writeColour } from '../../../pure/colours';

export interface ColourTexts {
  rgb: string;
  hex: string;
}

/** How a colour is stored; nothing for what is none, or depends on its place. */
export function colourTexts(text: string, hasAlpha = true): ColourTexts | undefined {
  const reading = /var\(|current|inherit|initial|unset|revert/i.test(text) ? undefined : readColour(text);
  if (!reading) return undefined;

  const { colour, opacity } = reading;
  const [parts, hex] = [colour.map(Math.round).join(', '), writeColour(colour)];
  if (opacity === 1 || !hasAlpha) return { rgb: `rgb(${parts})`, hex };
  const share = Math.round(opacity * 255).toString(16);
  return { rgb: `rgba(${parts}, ${opacity})`, hex: hex + share.padStart(2, '0') };
}
