import { TestBed } from '@angular/core/testing';

import { BrowserService } from './browser-service';

describe('BrowserService', () => {
  const at = (width: number) => {
    window.innerWidth = width;
    return TestBed.inject(BrowserService);
  };

  it.each([
    [500, 18, 2],
    [501, 18, 3],
    [600, 18, 3],
    [601, 24, 3],
    [1351, 48, 8],
  ])('%s px: %s products a page, %s a row', (width, size, row) => {
    const screen = at(width);
    expect([screen.getDefaultPageSize(), screen.getDefaultRowCount()]).toEqual([size, row]);
  });

  it('follows the screen with the columns but not with the banners', () => {
    const screen = at(375);
    expect(screen.gridItemWidth(16, 3, 16)).toBeCloseTo(103.67, 2);
    window.innerWidth = 812;
    window.dispatchEvent(new Event('resize'));
    expect(screen.getDefaultRowCount()).toBe(4);
    expect(screen.getHeightByRatio(2)).toBe(187);
  });

  it('cuts items into rows and shares the grid with a video', () => {
    const screen = at(1300);
    expect(screen.chunkItems([1, 2, 3, 4, 5], 2)).toEqual([[1, 2], [3, 4], [5]]);
    const { product_per_row, product_per_video } = screen.getDefaultGridConfig();
    expect(screen.getProductVideoColSizes(product_per_row, product_per_video)).toEqual({
      videoSize: 4,
      productSize: 8,
    });
    expect(screen.getGridProductItemSizeHasVideo(product_per_row, product_per_video)).toBe(3);
  });
});
