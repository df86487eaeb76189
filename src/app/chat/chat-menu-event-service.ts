import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import { ChatUser } from '@/realtime/records';

/** What room and side menu tell each other. Only those who listen already hear it. */
@Injectable({ providedIn: 'root' })
export class ChatMenuEventService {
  private readonly chatUsers = new Subject<ChatUser[]>();
  private readonly roomId = new Subject<string>();
  private readonly didOpen = new Subject<boolean>();
  private readonly didClose = new Subject<boolean>();

  publishChatUsers = (users: ChatUser[]) => this.chatUsers.next(users);
  getChatUsersObservable = () => this.chatUsers.asObservable();

  publishRoomId = (roomId: string) => this.roomId.next(roomId);
  getRoomIdObservable = () => this.roomId.asObservable();

  publishDidOpen = (isOpen: boolean) => this.didOpen.next(isOpen);
  getDidOpenObservable = () => this.didOpen.asObservable();

  publishDidClose = (isClosed: boolean) => this.didClose.next(isClosed);
  getDidCloseObservable = () => this.didClose.asObservable();
}
