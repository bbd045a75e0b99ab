export const packageId = ({ key }: { key: string }): string => `com.vrelhaven.${key}`;

/** A host or a package id as a key of the realtime database. */
export const asKey = (name: string): string => name.replaceAll('.', '_');
