/** A file that the app loads by itself; a manifest is treated like a style sheet. */
export interface FileEntry {
  type: 'js' | 'css' | 'manifest';
  file: string;
}
