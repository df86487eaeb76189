import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { answered, quietly } from '@/core/http/api';
import { Id } from '@/core/records/common';
import { shopNameIn } from '@/core/records/order';
import { isQuestionOver } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { QuestionService } from '@/core/transactions/question-service';
import { UserService } from '@/core/user/user-service';

import { ActivityRealtimeService, othersThan } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { letDenialsPass } from './denials';
import { mostOpen } from './live-list';
import { MessageRealtimeService } from './message-realtime-service';
import { RealtimeDatabase } from './realtime-database';
import { Rs } from './realtime-paths';
import { ChatMessage, ChatUser, RealtimeQuestion, RoomReference } from './records';
import { unfinished } from './unfinished';
import { Updates, copyFields, serverTime } from './updates';
import { wholeQuestion } from './whole-records';

/** How often a push that wasn't answered is asked for again: it may have gone out all the same. */
const mostCalls = 3;

const closingText = '문의를 종료하겠습니다';

const membersOf = ({ buyer, shop }: RealtimeQuestion): ChatUser[] =>
  [buyer, shop?.owner].filter((one) => one !== undefined && one !== null);

/** The live copies of a question: the master copy, the shop's and the customer's. */
@Injectable({ providedIn: 'root' })
export class QuestionRealtimeService {
  private readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly database = inject(RealtimeDatabase);
  private readonly messages = inject(MessageRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);
  private readonly placed = unfinished<RealtimeQuestion & { calls?: number }>('placed_question');

  /**
   * Shows the shop a question that the backend has, and calls it. If the line breaks or the app closes before,
   * `finishQuestions` goes on later. Calling this again shows it only once.
   */
  createQuestion(question: RealtimeQuestion, call?: () => Promise<unknown>): Promise<void> {
    return this.placed.begin(question.id!, async (note) => {
      await note.write(question);
      if ((await this.shownStatus(question)) === null) await this.showQuestion(question);
      await call?.();
      await note.done();
    });
  }

  /** For questions that have only reached the backend, or the live database: shows them to their shops, and calls those. */
  finishQuestions(): Promise<void> {
    return this.placed.finish(async (question, note) => {
      const asked = this.questionService.getById(question.id!, quietly(answered()));
      const now = (await firstValueFrom(asked)) as RealtimeQuestion;
      const shown = await this.database.readValue<RealtimeQuestion>(this.master(question));
      const { calls = 0 } = question;
      if (!isQuestionOver(now)) {
        if (!shown) await this.showQuestion(now);
        if (!shown?.reply_time && calls < mostCalls) {
          await note.write({ ...question, calls: calls + 1 });
          const call = this.questionService.placeQuestionNotification(now, now, quietly());
          await firstValueFrom(call).catch(letDenialsPass);
        }
      }
      await note.done();
    });
  }

  private shownStatus = (question: RealtimeQuestion) => this.database.readValue<Id>(`${this.master(question)}/status`);

  private async showQuestion(question: RealtimeQuestion): Promise<void> {
    const members = membersOf(question);
    const { update, room } = await this.message(question, question.comment ?? '', members);
    await this.activities.addChatActivitiesQuery(
      question.room_id!,
      members,
      question.comment ?? '',
      room,
      ({ locale }) => shopNameIn(question, locale),
      update,
    );
    await this.database.update(this.createQuestionQuery(question, update));
  }

  /** The closing words, the new status and, with 2 and 0, the end of the open copies are one update. */
  async updateQuestionStatus(question: RealtimeQuestion, messageId?: string): Promise<void> {
    if (sameId(await this.shownStatus(question), question.status)) return;
    const members = membersOf(question);
    const { update, me } = await this.message(question, closingText, members, messageId);
    this.updateQuestionQuery(question, ['status', 'reply_time', 'updated_at'], update);
    this.activities.updateChatActivitiesQuery(question.room_id!, members, closingText, me, update);
    if (isQuestionOver(question)) for (const copy of this.open(question)) update[copy] = null;
    else this.activities.updateQuestionActivitiesQuery(question, closingText, me, update);
    await this.database.update(update);
  }

  updateQuestion(question: RealtimeQuestion, fields: readonly (keyof RealtimeQuestion)[]): Promise<void> {
    return this.database.update(this.updateQuestionQuery(question, fields));
  }

  createQuestionQuery(question: RealtimeQuestion, update: Updates = {}): Updates {
    question.timestamp = serverTime;
    question.chatActivity = this.activities.getQuestionChatActivity(question.comment ?? '');
    for (const copy of [this.master(question), ...this.open(question)]) update[copy] = question;
    return update;
  }

  updateQuestionQuery(
    question: RealtimeQuestion,
    fields: readonly (keyof RealtimeQuestion)[],
    update: Updates = {},
  ): Updates {
    copyFields(this.master(question), question, fields, update);
    if (!isQuestionOver(question)) for (const copy of this.open(question)) copyFields(copy, question, fields, update);
    return update;
  }

  async updateActivities(question: RealtimeQuestion, members: ChatUser[], message: ChatMessage): Promise<void> {
    await this.activities.updateChatActivities(question.room_id!, members, message.message);
    await this.activities.updateQuestionActivities(question, message.message);
  }

  deleteShopUserQuestion(question: RealtimeQuestion): Promise<void> {
    return this.database.update(Object.fromEntries(this.open(question).map((copy) => [copy, null])));
  }

  getShopQuestions(shopId: Id): Observable<RealtimeQuestion[]> {
    return this.database.list(this.rs.getShopQuestionsHome(shopId), { last: mostOpen }, wholeQuestion);
  }

  getUserProcessQuestions(userId: Id): Observable<RealtimeQuestion[]> {
    return this.database.list(this.rs.getUserQuestionsHome(userId), { last: mostOpen }, wholeQuestion);
  }

  getQuestion(questionId: Id): Observable<RealtimeQuestion | null> {
    return this.database
      .value<RealtimeQuestion>(`${this.rs.getQuestionsHome()}/${questionId}`)
      .pipe(map((question) => question && wholeQuestion(question)));
  }

  private async message(question: RealtimeQuestion, text: string, members: ChatUser[], id?: string) {
    const [me, message] = await Promise.all([
      this.userService.getCurrentUser(),
      this.messages.getChatMessage(question.room_id!, text, null, null, 'text', id ? { id } : {}),
    ]);
    const room: RoomReference = { type: 'questions', type_id: question.id };
    const update = this.chat.addChatQuery(question.room_id!, room, members, message, othersThan(me?.id, members));
    return { message, room, update, me: me?.id };
  }

  private master = (question: RealtimeQuestion) => `${this.rs.getQuestionsHome()}/${question.id}`;

  /** The customer's copy, then the shop's. */
  private open = (question: RealtimeQuestion) => [
    `${this.rs.getUserQuestionsHome(question.user_id!)}/${question.id}`,
    `${this.rs.getShopQuestionsHome(question.shop_id!)}/${question.id}`,
  ];
}
