export const PICTURE = 'picture';

/** The icons of files by what their address contains. The first fit counts: ".json" would fit ".js" too. */
const KINDS: [pattern: RegExp, icon: string][] = [
  [/\.xls/i, 'kesto-icon-excel'],
  [/\.doc/i, 'kesto-icon-word'],
  [/\.pdf/i, 'kesto-icon-pdf'],
  [/\.(png|jpe?g|gif|svg)/i, PICTURE],
  [/\.json/i, 'kesto-icon-json'],
  [/\.js/i, 'kesto-icon-js'],
  [/\.html?/i, 'kesto-icon-html'],
  [/\.css/i, 'kesto-icon-css'],
  [/\.csv/i, 'kesto-icon-csv'],
  [/\.xml/i, 'kesto-icon-xml'],
  [/\.(zip|rar|gz)/i, 'kesto-icon-zip'],
  [/\.(mp4|mov|mpe?g)/i, 'kesto-icon-video-3'],
  [/\.cer/i, 'kesto-icon-legal-11'],
];

/** The icon of a file, or `PICTURE` when the file can show itself. */
export function kindOf(address: string): string {
  return KINDS.find(([pattern]) => pattern.test(address))?.[1] ?? 'kesto-icon-receipt';
}
