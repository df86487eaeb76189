import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** Pages that are left stay alive underneath; their videos shouldn't play on. */
@Injectable({ providedIn: 'root' })
export class VideoEventService {
  private readonly shopPause = new Subject<null>();
  private readonly postPause = new Subject<null>();

  publishShopPause = () => this.shopPause.next(null);
  getShopPauseObservable = (): Observable<null> => this.shopPause.asObservable();
  publishPostPause = () => this.postPause.next(null);
  getPostPauseObservable = (): Observable<null> => this.postPause.asObservable();
}
