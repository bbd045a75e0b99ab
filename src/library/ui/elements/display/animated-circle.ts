import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { div } from '../element';

/** Two large shapes that slowly lean to and fro behind a page. The caller inserts both. */
export function animatedCircle(
  size: number,
  firstClasses?: string | Unset,
  secondClasses?: string | Unset,
  fixed?: unknown,
  appIcon?: unknown,
): [JQuery, JQuery] {
  const isIcon = isOn(appIcon);
  const marker = random.string(8);
  const marks = `${isOn(fixed) ? 'pos-fixed' : ''} ${isIcon ? 'app-icon' : ''}`;
  const middle = `calc(50% - ${size / 2}px)`;
  const circle = (name: string, classes: string | Unset, side: number): JQuery =>
    div(`${name} ${classes || ''} ${marks}`).css({ width: side, height: side, top: middle, left: middle });
  const first = circle('kesto-animated-circle', firstClasses, size).attr('id', `animated-circle-${marker}`);
  const second = circle('kesto-animated-circle-2', secondClasses, size + (isIcon ? 50 : 20));
  second.attr('id', `animated-circle2-${marker}`);

  const angle = (): string => `${isIcon ? random.maxNumber(0, 15) : random.maxNumber(-50, 50)}deg`;
  const lean = (): void => {
    for (const [element] of [first, second]) element.style.setProperty('--lean', `skew(${angle()}, ${angle()})`);
    setTimeout(() => document.getElementById(first[0].id) && lean(), isIcon ? 50_000 : 25_000);
  };
  setTimeout(lean, 200);
  return [first, second];
}
