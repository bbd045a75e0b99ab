export { default as html2canvas } from 'html2canvas-pro';
