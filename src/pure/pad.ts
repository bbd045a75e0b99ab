/** As dates and clocks are written. */
export const pad = (value: number): string => String(value).padStart(2, '0');
