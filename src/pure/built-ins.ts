import { capitalize } from './capitalize';
import { hashCode } from './hash-code';

declare global {
  interface Date {
    /** A new date so many calendar days later, at the same local time. */
    addDays(days: number): Date;
  }
  interface String {
    /** A 32-bit hash. */
    hashCode(): number;
    /** The code units joined by points, or their sum. */
    toCharCodes(asSum?: boolean): string | number;
    capitalize(): string;
  }
  interface CanvasRenderingContext2D {
    /** Clips what is drawn from now on to a rectangle with round corners. */
    roundedImage(width: number, height: number, radius: number): void;
  }
}

/** Gives built-in values the methods that the app and its plug-ins call on them. */
export function extendBuiltIns(): void {
  addMethods(Date.prototype, { addDays });
  addMethods(String.prototype, { hashCode: hashNumber, toCharCodes, capitalize: capitalized });
  addMethods(CanvasRenderingContext2D.prototype, { roundedImage });
}

/** The methods must not turn up in loops over members. */
function addMethods(prototype: object, methods: Record<string, (...args: any[]) => unknown>): void {
  for (const [name, value] of Object.entries(methods))
    Object.defineProperty(prototype, name, { value, configurable: true, writable: true });
}

function addDays(this: Date, days: number): Date {
  const later = new Date(this);
  later.setDate(later.getDate() + Number(days));
  return later;
}

function hashNumber(this: string): number {
  return Number(hashCode(this));
}

function toCharCodes(this: string, asSum = false): string | number {
  const codes = Array.from({ length: this.length }, (_, place) => this.charCodeAt(place));
  return asSum ? codes.reduce((sum, code) => sum + code, 0) : codes.join('.');
}

function capitalized(this: string): string {
  return capitalize(String(this));
}

/** Web views of older phones have no `roundRect`. */
function roundedImage(this: CanvasRenderingContext2D, width: number, height: number, radius: number): void {
  this.beginPath();
  this.moveTo(radius, 0);
  this.lineTo(width - radius, 0);
  this.quadraticCurveTo(width, 0, width, radius);
  this.lineTo(width, height - radius);
  this.quadraticCurveTo(width, height, width - radius, height);
  this.lineTo(radius, height);
  this.quadraticCurveTo(0, height, 0, height - radius);
  this.lineTo(0, radius);
  this.quadraticCurveTo(0, 0, radius, 0);
  this.closePath();
  this.clip();
}
