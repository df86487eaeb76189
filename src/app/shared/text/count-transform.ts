import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class CountTransform {
  /** A large count of reviews as a card shows it. The steps end at 8,000; from 10,000 on it is "+9,999". */
  commentCountText(count: number): string {
    if (count > 9999) return '+9,999';
    const thousands = Math.ceil(count / 1000) - 1;
    return `+${Math.min(8, Math.max(1, thousands))},000`;
  }
}
