import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { answered, quietly } from '@/core/http/api';
import { pause } from '@/core/pause';
import { Id } from '@/core/records/common';
import { Question } from '@/core/records/order';
import { isQuestionOver } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { QuestionService } from '@/core/transactions/question-service';

import { patience } from '../order-mirror';
import { QuestionRealtimeService } from '../question-realtime-service';
import { RealtimeQuestion } from '../records';
import { StepKind } from './step';

/** A question is answered, or closed. */
export function questionSteps(): StepKind<RealtimeQuestion, NonNullable<Question['status']>, Question> {
  const liveQuestions = inject(QuestionRealtimeService);
  const questionService = inject(QuestionService);
  const now = (id: Id) => firstValueFrom(questionService.getById(id, quietly(answered())));

  return {
    changeBackend: ({ record, to }, how) =>
      questionService.questionChangeStatus(record, { ...record, target_status: to }, how),

    isInBackend: async ({ record, to }) => sameId((await now(record.id!)).status, to),

    tellEverybody: async ({ messageId }, question) => {
      await liveQuestions.updateQuestionStatus(question, messageId);
      return true;
    },

    catchUp: async ({ id }) => {
      await pause(patience);
      const question = await now(id!);
      if (isQuestionOver(question)) await liveQuestions.updateQuestionStatus(question);
    },
  };
}
