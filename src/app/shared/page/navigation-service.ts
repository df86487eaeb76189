import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

export interface MovePage {
  type: 'bread';
  /** The page on which the jump was made. */
  start_url: string;
}

/** Tells pages that stay in memory when somebody jumps back by the trail at the top of another. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  private readonly movePage = new Subject<MovePage>();

  publishMovePage = (move: MovePage) => this.movePage.next(move);
  getMovePageObservable = (): Observable<MovePage> => this.movePage.asObservable();
}
