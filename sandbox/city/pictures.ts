import { createHash } from 'node:crypto';
import { icon } from './icons';

/** The soft grounds that food stands on. */
const plates = ['#FFE8DB', '#DFF3E8', '#FFF1C9', '#E1EFFB', '#FCE4E8', '#EDE7FB', '#F3ECE2'];

/** Pairs for banners, dark enough for white text. */
const tones = [
  ['#C93817', '#EF7A3D'],
  ['#17703F', '#3FA66B'],
  ['#2563C9', '#5E97EA'],
  ['#8A3A78', '#CC6FA8'],
  ['#0B6E7A', '#37A5AE'],
];

const sizes = { square: [400, 400], wide: [640, 400], avatar: [200, 200], banner: [1120, 400] } as const;
type Form = keyof typeof sizes;

const fallback = 'fork-and-knife-with-plate';

type Query = Record<string, string | undefined>;

function address(name: string, query: Record<string, string | number>): string {
  const text = new URLSearchParams(Object.entries(query).map(([key, value]) => [key, String(value)])).toString();
  return `/pictures/${name}.webp${text && '?' + text}`;
}

/** The address of a picture of food or things: one icon, or a big one with smaller ones beside it ("pizza+olive"). */
export function picture(icons: string, plate: number, form: 'square' | 'wide' = 'square'): string {
  const [main = fallback, ...beside] = icons.split('+');
  return address(main, {
    plate: plate % plates.length,
    ...(beside.length && { with: beside.join(',') }),
    ...(form !== 'square' && { form }),
  });
}

export const avatar = (face: string): string => address(face, { form: 'avatar', plate: face.length % plates.length });

/** A banner as wide as the home tab, its headline in lines. */
export function banner(icons: string, tone: number, title: string, below: string): string {
  const [main = fallback] = icons.split('+');
  return address(main, { form: 'banner', tone, title, below });
}

const escape = (text: string) =>
  text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/[\p{Cc}\p{Cs}\uFFFE\uFFFF]/gu, ' ');

/** Draws one icon in a square; its ids get a prefix, since several icons and pictures may share a page. */
function place(name: string, prefix: string, x: number, y: number, size: number): string {
  const body = (icon(name) ?? icon(fallback) ?? '')
    .replace(/\bid="([^"]+)"/g, `id="${prefix}$1"`)
    .replace(/url\(#([^)]+)\)/g, `url(#${prefix}$1)`)
    .replace(/href="#([^"]+)"/g, `href="#${prefix}$1"`);
  return `<g transform="translate(${x} ${y}) scale(${size / 32})">${body}</g>`;
}

const number = (text: string | undefined, count: number) => {
  const value = Math.abs(Math.trunc(Number(text ?? 0)));
  return Number.isFinite(value) ? value % count : 0;
};

/** The SVG text of a picture. Any name and query give a valid drawing. */
export function draw(name: string, query: Query = {}): string {
  const form: Form = Object.hasOwn(sizes, query['form'] ?? '') ? (query['form'] as Form) : 'square';
  const key = createHash('sha1')
    .update(JSON.stringify([name, query]))
    .digest('hex');
  const id = `p${key.slice(0, 8)}`;
  const [width, height] = sizes[form];
  const inside = form === 'banner' ? drawBanner(name, query, id) : drawPlate(name, query, id, form, width, height);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" ` +
    `viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${inside}</svg>`
  );
}

function drawPlate(name: string, query: Query, id: string, form: Form, width: number, height: number): string {
  const colour = plates[number(query['plate'], plates.length)];
  const light =
    `<defs><radialGradient id="${id}light" cx="28%" cy="18%" r="85%"><stop stop-color="#fff" stop-opacity=".62"/>` +
    `<stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient></defs>`;
  const ground = `<rect width="${width}" height="${height}" fill="${colour}"/>`;
  const shine = `<rect width="${width}" height="${height}" fill="url(#${id}light)"/>`;
  const beside = (query['with'] ?? '').split(',').filter(Boolean).slice(0, 2);
  const size = height * (form === 'avatar' ? 0.8 : form === 'wide' ? 0.6 : beside.length ? 0.54 : 0.58);
  const x = (width - size) / 2;
  const y = (height - size) / 2;
  const small = size * 0.42;
  const sides = beside.map((one, i) =>
    place(one, `${id}${i}`, i ? x - small * 0.45 : x + size - small * 0.55, y + size - small * 0.8, small),
  );
  return `${light}${ground}${shine}${place(name, `${id}m`, x, y, size)}${sides.join('')}`;
}

/** Narrow screens cut the sides off, so nothing stands close to them. */
function drawBanner(name: string, query: Query, id: string): string {
  const [from, to] = tones[number(query['tone'], tones.length)] ?? [];
  const lines = (query['title'] ?? '').split('\n').slice(0, 2);
  const font = `font-family="system-ui,-apple-system,Roboto,'Noto Sans','Noto Sans CJK KR','Noto Sans Thai',sans-serif"`;
  const first = lines.length > 1 ? 122 : 166;
  return (
    `<defs><linearGradient id="${id}ground"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>` +
    `<rect width="1120" height="400" fill="url(#${id}ground)"/>` +
    place(name, `${id}m`, 700, 36, 372) +
    lines
      .map((line, i) => {
        const y = first + i * 84;
        return `<text x="104" y="${y}" ${font} font-size="64" font-weight="700" fill="#fff">${escape(line)}</text>`;
      })
      .join('') +
    `<text x="104" y="${first + lines.length * 84 - 2}" ${font} font-size="38" fill="#fff">${escape(query['below'] ?? '')}</text>`
  );
}
