import { capitalize } from '../pure/capitalize';
import { isOn } from '../pure/flag';
import { isUnset } from '../pure/nothing';
import { randomBelow } from '../pure/random-below';
import { randomLetters } from '../pure/random-letters';

const CONSONANTS = 'bcdfghklmnpqrstvwxyzBCDFGHKLMNPQRSTVWXYZ';
const FADE_IN = ['fadeIn', 'fadeInLeft', 'fadeInDown', 'fadeInUp', 'fadeInRight'];
/** Spelled as the style sheets spell them. */
const BOUNCE_IN = ['bounceIn', 'bounceInleft', 'bounceInDown', 'bounceInUp', 'bounceInRight'];

/** Random texts and numbers: ids, names, passwords, animations. They are fit for secrets. */
export const random = {
  /** Starts with a letter, so that it can be an element's id or class. */
  string(length?: number): string {
    return random.konst() + randomLetters((length || 8) - 1);
  },

  /** Decimal digits as text; the first may be a 0. */
  number(count?: number): string {
    return randomLetters(count || 1, '0123456789');
  },

  /** Plug-ins also hand over what was typed. */
  maxNumber(min: number | string, max: number | string): number {
    return Number(min) + randomBelow(Number(max) - Number(min) + 1);
  },

  vokal(): string {
    return randomLetters(1, 'aeiou');
  },
  konst(): string {
    return randomLetters(1, CONSONANTS);
  },

  /** A name that can be spoken, with two digits behind it: also what new passwords are suggested from. */
  name(): string {
    return capitalize(syllables()) + random.number(2);
  },
  /** For plug-ins. */
  previewName(): string {
    return capitalize(syllables().toLowerCase());
  },

  /** The class of an entrance: a fading one, on request a bouncing one, or one of the caller's own list. */
  animation(set?: unknown): string {
    const classes = isUnset(set) ? FADE_IN : isOn(set) ? BOUNCE_IN : (set as string[]);
    return classes[randomBelow(classes.length)];
  },
  delay(): string {
    return `random-delay-duration random-delay-${random.maxNumber(1, 5)}`;
  },

  /** For plug-ins. */
  productKey(): string {
    return Array.from({ length: 4 }, () => random.string(5).toUpperCase()).join('-');
  },
  color(): string {
    return `#${randomLetters(6, '0123456789ABCDEF')}`;
  },
};

const syllables = (): string => Array.from({ length: 4 }, () => random.konst() + random.vokal()).join('');
