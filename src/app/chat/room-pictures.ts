import { Injectable, WritableSignal, inject, signal } from '@angular/core';

import { LoginEventService } from '@/core/events/login-event-service';
import { UploadFile } from '@/shared/upload/upload-file';

/** What became of a picture that somebody chose in a room. */
export type RoomPicture = UploadFile | 'lost';

/** They may be long on their way, and wait here until a page shows their room. Gone with the app, or with its user. */
@Injectable({ providedIn: 'root' })
export class RoomPictures {
  private readonly rooms = new Map<string, WritableSignal<RoomPicture[]>>();

  constructor() {
    inject(LoginEventService)
      .getLogoutBeforeObservable()
      .subscribe(() => this.rooms.clear());
  }

  /** Ask for them before the way begins: what arrives after the sign-out then reaches nobody. */
  of(roomId: string): WritableSignal<RoomPicture[]> {
    const pictures = this.rooms.get(roomId) ?? signal([]);
    this.rooms.set(roomId, pictures);
    return pictures;
  }
}
