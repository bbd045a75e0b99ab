export { default as writeSheetFile } from 'write-excel-file/browser';
