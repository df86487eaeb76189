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

/** A page of the feed; for each film a side was picked at random. */
export interface PickPage {
  dishes: PickCell[];
  films: PickCell[];
}

const isEven = (count: number) => Number.isInteger(count) && count % 2 === 0;

/** Whether the grid has room for dishes and films: another one would leave films out, or fill rows without end. */
export const isSound = ({ product_per_row: row, product_per_video: film }: PickGridConfig): boolean =>
  isEven(row) && isEven(film) && film >= 2 && row > film;

/** Lays dishes and films out in rows, each film beside a block of dishes. What fills no row waits for the next page. */
export function rowsOf(pages: readonly PickPage[], config: PickGridConfig): PickRow[] {
  const { product_per_row: full, product_per_video, video_empty_line = 0 } = config;
  const beside = full - product_per_video;
  const rows: PickRow[] = [];
  const dishes: PickCell[] = [];
  const films: PickCell[] = [];
  for (const page of pages) {
    dishes.push(...page.dishes);
    films.push(...page.films);
    for (;;) {
      if (films.length && dishes.length >= beside) {
        rows.push([...dishes.splice(0, beside), films.shift()!]);
        for (let line = 0; line < video_empty_line && dishes.length >= full; line++) rows.push(dishes.splice(0, full));
      } else if (!films.length && dishes.length >= full) rows.push(dishes.splice(0, full));
      else break;
    }
  }
  return rows;
}
