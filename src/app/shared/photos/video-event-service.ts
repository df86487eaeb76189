import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

/** Pages that are left stay alive underneath; their videos shouldn't play on. */
@Injectable({ providedIn: 'root' })
export class VideoEventService {
  private readonly postPause = new Subject<null>();

  publishPostPause = () => this.postPause.next(null);
  getPostPauseObservable = (): Observable<null> => this.postPause.asObservable();
}
