import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { answered, quietly } from '@/core/http/api';
import { Question } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { QuestionService } from '@/core/transactions/question-service';

import { QuestionRealtimeService } from '../question-realtime-service';
import { RealtimeQuestion } from '../records';
import { StepKind } from './step';

/** A question is answered, or closed. */
export function questionSteps(): StepKind<RealtimeQuestion, NonNullable<Question['status']>, Question> {
  const liveQuestions = inject(QuestionRealtimeService);
  const questionService = inject(QuestionService);

  return {
    changeBackend: ({ record, to }, how) =>
      questionService.questionChangeStatus(record, { ...record, target_status: to }, how),

    isInBackend: async ({ record, to }) =>
      sameId((await firstValueFrom(questionService.getById(record.id!, quietly(answered())))).status, to),

    tellEverybody: async ({ messageId }, question) => {
      await liveQuestions.updateQuestionStatus(question, messageId);
      return true;
    },
  };
}
