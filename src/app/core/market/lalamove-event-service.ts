import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { CourierQuotation } from '@/core/records/courier-quotation';

/** New prices of the courier, so that lists that are open show them. */
@Injectable({ providedIn: 'root' })
export class LalamoveEventService {
  private readonly changeQuotationSubject = new Subject<CourierQuotation>();

  publishChangeQuotation(quotation?: CourierQuotation): boolean {
    if (quotation?.status !== 'success') return false;
    this.changeQuotationSubject.next(quotation);
    return true;
  }

  getChangeQuotationObservable = (): Observable<CourierQuotation> => this.changeQuotationSubject.asObservable();
}
