declare global {
  interface Date {
    /** A new date so many calendar days later, at the same local time. */
    addDays(days: number): Date;
  }
}

function addDays(this: Date, days: number): Date {
  const later = new Date(this);
  later.setDate(later.getDate() + Number(days));
  return later;
}

/** Gives `addDays` to every date. It must not turn up in loops over members. */
export function extendDates(): void {
  Object.defineProperty(Date.prototype, 'addDays', { value: addDays, configurable: true, writable: true });
}
