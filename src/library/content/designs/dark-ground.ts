import { readable, writeColour } from '../../../pure/colours';
import { parseColour } from '../../ui/read-colour';

const NAME = /\[data-designer="(menu|category|cart|hotel)_name"\]$|\[data-designer="title"\]$/;

/** What names stand on where the business has a dark ground; empty where it has a light one. */
export function darkGround(): string {
  const { style } = document.documentElement;
  return style.getPropertyValue('color-scheme') === 'dark' ? style.getPropertyValue('--surface') : '';
}

/** Names were often coloured for a light ground. On a dark one their colour gets as light as it takes to read them. */
export function lightenNames(rules: Map<string, string[]>): void {
  const ground = parseColour(darkGround());
  if (!ground) return;
  for (const [selector, declarations] of rules)
    if (NAME.test(selector))
      rules.set(
        selector,
        declarations.map((text) =>
          text.replace(/^color: ?([^;!]+)/, (kept, value) => {
            const colour = parseColour(value.trim());
            return colour ? `color: ${writeColour(readable(colour, ground, 4.5))} ` : kept;
          }),
        ),
      );
}
