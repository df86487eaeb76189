import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { api } from '@/core/http/api';
import { Id } from '@/core/records/common';

interface InspectedRoom {
  type: string;
  type_id: Id;
  room_id: string;
}

/** Words that suggest dealing outside Tovelo; their use is reported to the operator. */
@Injectable({ providedIn: 'root' })
export class InspectionWordService {
  private readonly http = inject(HttpClient);

  getInspectionWordsAll = (room: InspectedRoom) =>
    this.http.get<(string | null)[] | null>(api`/inspection-words-all`, { params: { ...room } });
  sendInspectionNotification = (notice: InspectedRoom & { message: string }) =>
    this.http.post(api`/inspection-notification`, notice);
}
