import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import { RealtimeQuestion } from '@/realtime/records';

/** Tells the menu beside the messages which question its room is about. */
@Injectable({ providedIn: 'root' })
export class QuestionEventService {
  private readonly selectQuestion = new Subject<RealtimeQuestion>();

  publishSelectQuestion = (question: RealtimeQuestion) => this.selectQuestion.next(question);
  getSelectQuestionObservable = () => this.selectQuestion.asObservable();
}
