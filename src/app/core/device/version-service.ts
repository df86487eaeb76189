import { Injectable } from '@angular/core';

const parts = (version: string) => version.split('.').map((part) => Number(part) || 0);

@Injectable({ providedIn: 'root' })
export class VersionService {
  /** 1 when the first is newer, -1 when it is older, 0 when they are equal: 1.10 is newer than 1.9. */
  compareVersions(first: string, second: string): -1 | 0 | 1 {
    const [a, b] = [parts(first), parts(second)];
    for (let i = 0; i < Math.max(a.length, b.length); i++) {
      const difference = (a[i] ?? 0) - (b[i] ?? 0);
      if (difference) return difference > 0 ? 1 : -1;
    }
    return 0;
  }
}
