import type { Storage } from '../hosted/storage';
import documents from './harbour-kitchen/documents.json';

interface Document {
  title: string;
  /** What stands left, and what right. */
  lines: string[][];
}

/** One of the demo's documents as a PDF file of one page. */
export function demoDocument(name: string): Buffer | undefined {
  const document = Object.hasOwn(documents, name) && documents[name as keyof typeof documents];
  return document ? pdf(document) : undefined;
}

/** Puts those documents into the file storage whose address lies there. */
export function storeDocuments(storage: Storage, docs: Record<string, { files?: Record<string, string> }>): void {
  for (const address of Object.values(docs).flatMap(({ files = {} }) => Object.values(files))) {
    const { pathname, searchParams } = new URL(address);
    const name = decodeURIComponent(pathname.split('/o/')[1] ?? '');
    const content = demoDocument(name.replace(/^.*-Z-|\.pdf$/g, ''));
    const token = searchParams.get('token');
    if (content && token) storage.store(name, content, { contentType: 'application/pdf' }).downloadTokens = token;
  }
}

const [LEFT, RIGHT, TOP, LINE] = [72, 400, 690, 28];

function pdf({ title, lines }: Document): Buffer {
  const content = [
    write('Harbour Kitchen', 12, LEFT, 770),
    write(title, 30, LEFT, 730),
    ...lines.flatMap(([left, right], row) => [
      write(left, 14, LEFT, TOP - row * LINE),
      write(right, 14, RIGHT, TOP - row * LINE),
    ]),
  ].join('\n');
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Resources<</Font<</F 4 0 R>>>>/Contents 5 0 R>>',
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
    `<</Length ${content.length}>>\nstream\n${content}\nendstream`,
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = file.length;
    file += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const size = objects.length + 1;
  const index = `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer<</Size ${size}/Root 1 0 R>>\n`;
  return Buffer.from(`${file}${index}startxref\n${file.length}\n%%EOF`, 'latin1');
}

const write = (text: string, size: number, x: number, y: number): string =>
  `BT/F ${size} Tf ${x} ${y} Td(${text.replace(/[()\\]/g, '\\$&')})Tj ET`;
