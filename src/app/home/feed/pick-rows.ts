import { Product } from '@/core/records/product';

import type { PickVideo } from './pick-page-service';

export interface PickGridConfig {
  /** Cells of a row, which has two lines. */
  product_per_row: number;
  /** Cells that a film covers. */
  product_per_video: number;
  /** Rows without a film after each that has one. */
  video_empty_line?: number;
}

export type PickCell =
  | { kind: 'product'; record: Product }
  /** A film stands on either side of its dishes. */
  | { kind: 'video'; record: PickVideo; isFirst: boolean };

/** Dishes alone, or some of them and then a film. */
export type PickRow = PickCell[];

/** What waits for the next page, since it fills no row yet. */
export interface Held {
  products: Product[];
  videos: PickVideo[];
}

const isEven = (count: number) => Number.isInteger(count) && count % 2 === 0;

/** Others would leave films without a place, or fill rows with nothing for ever. */
export const isSound = ({ product_per_row: row, product_per_video: film }: PickGridConfig): boolean =>
  isEven(row) && isEven(film) && film >= 2 && row > film;

/** Lays dishes and films out in rows, each film beside a block of dishes. */
export function buildRows({ products, videos }: Held, config: PickGridConfig): { rows: PickRow[]; held: Held } {
  const { product_per_row: full, product_per_video, video_empty_line = 0 } = config;
  const beside = full - product_per_video;
  const rows: PickRow[] = [];
  let product = 0;
  let video = 0;
  const take = (count: number): PickRow =>
    products.slice(product, (product += count)).map((record) => ({ kind: 'product', record }));
  const has = (count: number) => products.length - product >= count;
  for (;;) {
    if (video < videos.length && has(beside)) {
      rows.push([...take(beside), { kind: 'video', record: videos[video++], isFirst: Math.random() < 0.5 }]);
      for (let line = 0; line < video_empty_line && has(full); line++) rows.push(take(full));
    } else if (video === videos.length && has(full)) rows.push(take(full));
    else return { rows, held: { products: products.slice(product), videos: videos.slice(video) } };
  }
}

/** Lays out for another grid what is shown, and then what still waits. */
export function layAnew(rows: PickRow[], held: Held, config: PickGridConfig): { rows: PickRow[]; held: Held } {
  const cells = rows.flat();
  const products = cells.flatMap((cell) => (cell.kind === 'product' ? [cell.record] : []));
  const videos = cells.flatMap((cell) => (cell.kind === 'video' ? [cell.record] : []));
  return buildRows({ products: [...products, ...held.products], videos: [...videos, ...held.videos] }, config);
}

/** Names a row by all that it shows. */
export const rowKey = (row: PickRow): string => row.map(({ kind, record }) => `${kind}-${record.id}`).join('-');
