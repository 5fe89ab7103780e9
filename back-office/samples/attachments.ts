import { readFileSync } from 'node:fs';
import type { ChainedDocument } from '../areas/approval-chains.ts';

/** An attachment; its content is Base64. */
interface Attachment {
  fileName: string;
  fileExtension: string;
  fileMimeType: string;
  /** Whether it comes from the register of scanned documents. */
  isQORN: boolean;
  content: () => string;
}

/** A quote, a scan with the same name, and a picture. Every third document has no attachments. */
export function attachmentsOf({ documentNumber, companyName, approveListID }: ChainedDocument): Attachment[] {
  if (approveListID % 3 === 0) return [];
  const quote = { fileName: `Quote ${documentNumber}`, fileExtension: '.pdf', fileMimeType: 'application/pdf' };
  return [
    { ...quote, isQORN: false, content: () => pageWith(`Quote ${documentNumber}`, companyName) },
    {
      ...{ fileName: 'What it is for', fileExtension: '.png', fileMimeType: 'image/png', isQORN: false },
      content: () => readFileSync('src/assets/img/appicon.png', 'base64'),
    },
    { ...quote, isQORN: true, content: () => pageWith(`Scan of quote ${documentNumber}`, companyName) },
  ];
}

/** A PDF of one page with these lines. */
function pageWith(...lines: string[]): string {
  const escaped = lines.map(line => `(${line.replace(/[\\()]/g, '\\$&')}) Tj T*`).join(' ');
  const text = `BT /F1 20 Tf 28 TL 60 760 Td ${escaped} ET`;
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ];
  let file = '%PDF-1.4\n';
  const places = objects.map((object, i) => {
    const place = file.length;
    file += `${i + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const end = file.length;
  file += `xref\n0 6\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size 6 /Root 1 0 R >>\nstartxref\n${end}\n%%EOF`;
  return Buffer.from(file, 'latin1').toString('base64');
}
