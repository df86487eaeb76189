import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** What the attribution service knows about this installation. */
export interface InstallConversion {
  media_source?: string;
  campaign?: string;
  af_status?: string;
  is_first_launch?: boolean;
  [name: string]: unknown;
}

@Injectable({ providedIn: 'root' })
export class AppsFlyerEventService {
  private readonly initSdk = new Subject<InstallConversion>();

  publishInitSdkSubject = (conversion: InstallConversion) => this.initSdk.next(conversion);
  getInitSdkObservable = (): Observable<InstallConversion> => this.initSdk.asObservable();
}
