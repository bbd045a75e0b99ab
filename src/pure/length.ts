/** A size as style sheets want it. Stored ones often lack their unit: 800 and "800" are px. */
export const asLength = (size: string | number): string => (Number(size) ? `${size}px` : String(size));
