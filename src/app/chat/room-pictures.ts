import { Injectable, WritableSignal, inject, signal } from '@angular/core';

import { LoginEventService } from '@/core/events/login-event-service';
import { UploadFile } from '@/shared/upload/upload-file';

/** What became of a picture that somebody chose in a room. */
export type RoomPicture = UploadFile | 'lost';

/** Uploaded pictures, which wait here until their room is on screen. Forgotten with a sign-out. */
@Injectable({ providedIn: 'root' })
export class RoomPictures {
  private readonly rooms = new Map<string, WritableSignal<RoomPicture[]>>();

  constructor() {
    inject(LoginEventService)
      .getLogoutBeforeObservable()
      .subscribe(() => this.rooms.clear());
  }

  /** Call this before the upload starts: after a sign-out nobody reads the old list. */
  of(roomId: string): WritableSignal<RoomPicture[]> {
    const pictures = this.rooms.get(roomId) ?? signal([]);
    this.rooms.set(roomId, pictures);
    return pictures;
  }
}
