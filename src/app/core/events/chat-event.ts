import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class ChatEvent {
  private readonly receiveMessage = new Subject<number>();

  /** How many messages wait unread, over all rooms. */
  publishReceiveMessage = (unread: number) => this.receiveMessage.next(unread);
  getReceiveMessageObservable = (): Observable<number> => this.receiveMessage.asObservable();
}
