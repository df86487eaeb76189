import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';

import { Shell } from '@/platform/shell';

/** `[wider than, result]`, widest first. */
type Steps = readonly (readonly [number, number])[];

const pageSizes: Steps = [
  [1350, 48],
  [1200, 42],
  [1024, 36],
  [960, 30],
  [600, 24],
  [0, 18],
];
const rowCounts: Steps = [
  [1350, 8],
  [1200, 7],
  [1024, 6],
  [960, 5],
  [800, 4],
  [500, 3],
  [0, 2],
];

const stepOf = (steps: Steps, width: number) => (steps.find(([above]) => width > above) ?? steps[steps.length - 1])[1];

/**
 * Page sizes, columns and heights by the screen's width. Templates and a `computed` that ask here follow the width
 * when the phone is turned; banners keep that of the start.
 */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  private readonly shell = inject(Shell);
  private readonly width = signal(this.shell.width);
  /** The width at the start, in spite of its name. */
  readonly initialHeight = this.width();

  constructor() {
    fromEvent(window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.width.set(this.shell.width));
  }

  getDefaultPageSize(): number {
    return stepOf(pageSizes, this.width());
  }

  getDefaultRowCount(): number {
    return stepOf(rowCounts, this.width());
  }

  gridItemWidth(sideMargin: number, columns: number, gap: number): number {
    return (this.width() - sideMargin - columns * gap) / columns;
  }

  gridTextHeight(): number {
    return 97;
  }

  chunkItems<T>(items: T[], size: number): T[][] {
    return Array.from({ length: Math.ceil(items.length / size) }, (_, row) =>
      items.slice(row * size, (row + 1) * size),
    );
  }

  getGridSkeletonProducts(count: number, columns: number): { id: number }[][] {
    return this.chunkItems(
      Array.from({ length: count }, (_, id) => ({ id })),
      columns,
    );
  }

  getHeightByRatio(ratio = 3.1): number {
    const start = this.initialHeight;
    const perRow = start >= 1224 ? 3 : start >= 769 ? 2 : 1;
    return Math.floor(start / perRow / ratio);
  }

  getDefaultGridConfig(width = this.initialHeight): {
    product_per_row: number;
    product_per_video: number;
    video_empty_line: number;
  } {
    return { product_per_row: width >= 1224 ? 12 : width >= 769 ? 8 : 6, product_per_video: 4, video_empty_line: 1 };
  }

  // Two products share a column of the grid; the spans are parts of twelve.

  getGirdProductItemSize(perRow: number): number {
    return Math.round(12 / (perRow / 2));
  }

  getGridProductItemSizeHasVideo(perRow: number, perVideo: number): number {
    return Math.round(12 / (perRow / 2 - perVideo / 2));
  }

  getProductVideoColSizes(perRow: number, perVideo: number): { videoSize: number; productSize: number } {
    return {
      videoSize: Math.round((perVideo / perRow) * 12),
      productSize: Math.round(((perRow - perVideo) / perRow) * 12),
    };
  }

  getProductVideoGridHeight(perRow: number, _perVideo?: number): number {
    return Math.round((this.width() / (perRow / 2)) * 2);
  }
}
