import { writeColour } from '../../../pure/colours';

export interface ColourTexts {
  rgb: string;
  hex: string;
}

/** A colour in any spelling that the browser knows; nothing for other texts, and for those that depend on their place. */
export function readColour(text: string, hasAlpha = true): ColourTexts | undefined {
  const probe = document.createElement('span');
  probe.style.color = text;
  if (!probe.style.color || /var\(|current|inherit|initial|unset|revert/i.test(text)) return undefined;
  const written = probe.style.color.startsWith('rgb') ? probe.style.color : computedColour(probe);
  if (!written.startsWith('rgb')) return undefined;

  const [red, green, blue, alpha = 1] = (written.match(/[\d.]+/g) ?? []).map(Number);
  const [parts, hex] = [`${red}, ${green}, ${blue}`, writeColour([red, green, blue])];
  if (alpha === 1 || !hasAlpha) return { rgb: `rgb(${parts})`, hex };
  const opacity = Math.round(alpha * 255).toString(16);
  return { rgb: `rgba(${parts}, ${alpha})`, hex: hex + opacity.padStart(2, '0') };
}

/** Names become numbers only in the page. */
function computedColour(probe: HTMLElement): string {
  document.head.append(probe);
  const { color } = getComputedStyle(probe);
  probe.remove();
  return color;
}
