import { TestBed } from '@angular/core/testing';

import { DatetimeStorage } from './datetime-storage';

describe('DatetimeStorage', () => {
  const day = 86_400_000;

  it('shows a hint for three days, or until it is closed', async () => {
    const hints = TestBed.inject(DatetimeStorage);
    const now = vi.spyOn(Date, 'now').mockReturnValue(10 * day);
    expect(await hints.getIsAgo('seen', 3)).toBe(true);
    now.mockReturnValue(13 * day - 1);
    expect(await hints.getIsAgo('seen', 3)).toBe(true);
    now.mockReturnValue(13 * day + 1);
    expect(await hints.getIsAgo('seen', 3)).toBe(false);

    await hints.getIsAgo('closed', 3);
    await hints.setAgo('closed', 3);
    expect(await hints.getIsAgo('closed', 3)).toBe(false);
  });

  it('shows a hint of no days once', async () => {
    const hints = TestBed.inject(DatetimeStorage);
    expect([await hints.getIsAgo('once', 0), await hints.getIsAgo('once', 0)]).toEqual([true, false]);
  });
});
