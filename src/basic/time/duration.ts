import { isOn } from '../../pure/flag';
import { pad } from '../../pure/pad';
import { clock } from './clock';

/** A length of time. Hours are counted through (`h`), or beside whole days (`hl`). */
interface Duration {
  d: number;
  h: string;
  hl: number;
  m: string;
  s: string;
}

export const duration = {
  convert: {
    default(seconds: number | string): Duration {
      const length = Number(seconds);
      return {
        d: Math.floor(length / 86400),
        h: pad(Math.floor(length / 3600)),
        hl: Math.floor((length % 86400) / 3600),
        m: pad(Math.floor((length % 3600) / 60)),
        s: pad(Math.ceil(length % 60)),
      };
    },

    toClock(seconds: number | string, withSeconds?: unknown, withDays?: unknown, minutesOnly?: unknown): string {
      const { d, h, hl, m, s } = duration.convert.default(seconds);
      let text = m;
      if (!isOn(minutesOnly)) text = isOn(withDays) ? `${d} ${pad(hl)}:${m}` : `${h}:${m}`;
      return isOn(withSeconds) ? `${text}:${s}` : text;
    },

    /** "1d 2h 5m"; seconds show only below an hour. */
    toDuration(seconds: number | string): string {
      const { d, hl, m, s } = duration.convert.default(seconds);
      const parts: [number, string][] = [
        [d, 'd'],
        [hl, 'h'],
        [Number(m), 'm'],
        [d || hl ? 0 : Number(s), 's'],
      ];
      return parts.flatMap(([count, unit]) => (count > 0 ? count + unit : [])).join(' ');
    },

    toDecimal(seconds: number | string): number | string | undefined {
      return clock.convert.toDecimal(duration.convert.toClock(seconds));
    },
  },
};
