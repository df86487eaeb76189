import { qrCode } from './qr-code';

/** Dots across the paper of small printers, by its width in millimetres. */
const papers: Record<string, number> = { 58: 384, 80: 576 };
const letter = 20;
const line = 28;
const edge = 8;

/** About as wide as a printer's font draws it: Korean, Chinese and Japanese signs are twice a Latin letter. */
const widthOf = (text: string) =>
  [...text.normalize('NFC')].reduce((sum, sign) => sum + (/[\u1100-\u11ff\u2e80-\uffef]/.test(sign) ? 1 : 0.58), 0) *
  letter;

/** Breaks between words, and within one that is wider than the paper. */
function broken(text: string, width: number): string[] {
  const rows = [''];
  for (const word of text.split(/(?<=[ ,])/)) {
    if (rows.at(-1) && widthOf(rows.at(-1)! + word.trimEnd()) > width) rows.push('');
    for (const sign of word) {
      if (widthOf(rows.at(-1)! + sign) > width && sign !== ' ') rows.push('');
      rows[rows.length - 1] += sign;
    }
  }
  return rows;
}

/** The receipt as a picture for paper of this width, with a code that leads to the order when one is wanted. */
export function drawReceipt(text: string, paper: string, link?: string): string {
  const width = papers[paper] ?? papers['80'];
  const escaped = (row: string) => row.replace(/&/g, '&amp;').replace(/</g, '&lt;');
  const rows = text.split('\n').flatMap((row) => broken(row, width - 2 * edge));
  const words = rows.map((row, i) => `<text x="${edge}" y="${(i + 1) * line}">${escaped(row)}</text>`);
  const end = rows.length * line + 2 * edge;
  const squares = link ? qrCode(link) : [];
  const dot = 5;
  const left = (width - squares.length * dot) / 2;
  const code = squares.flatMap((row, y) =>
    row.flatMap((isBlack, x) => (isBlack ? `M${left + x * dot} ${end + 20 + y * dot}h${dot}v${dot}h-${dot}z` : [])),
  );
  const height = end + (link ? squares.length * dot + 40 : 0);
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="monospace" font-size="${letter}"><rect width="100%" height="100%" fill="#fff"/>${words.join('')}<path d="${code.join('')}"/></svg>`;
  return Buffer.from(svg).toString('base64');
}
