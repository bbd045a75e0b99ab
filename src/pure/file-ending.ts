/** What follows the last point of a file's name or address. A query is no part of it. */
export const endingOf = (address: string): string => address.split('?')[0].split('.').pop() as string;
