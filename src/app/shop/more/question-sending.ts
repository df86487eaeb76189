import { DOCUMENT, Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom } from 'rxjs';

import { GaService } from '@/core/analytics/ga-service';
import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { OrderEventService } from '@/core/events/order-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { AppEventService } from '@/core/market/app-event-service';
import { Id } from '@/core/records/common';
import { Question } from '@/core/records/order';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { QuestionService } from '@/core/transactions/question-service';
import { QuestionRealtimeService } from '@/realtime/question-realtime-service';
import { Rs } from '@/realtime/realtime-paths';
import { RealtimeQuestion } from '@/realtime/records';
import { busy } from '@/shared/once/busy';

/** Sends a customer's question to a shop, and opens its room. */
@Injectable()
export class QuestionSending {
  private readonly appEventService = inject(AppEventService);
  private readonly appsFlyerService = inject(AppsFlyerService);
  private readonly bugReportService = inject(BugReportService);
  private readonly document = inject(DOCUMENT);
  private readonly gaService = inject(GaService);
  private readonly nav = inject(NavController);
  private readonly orderEventService = inject(OrderEventService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly rs = inject(Rs);
  private readonly toastService = inject(ToastService);

  readonly sending = busy({ overlay: true });
  private begun?: Question;

  async send(user: User, shop_id: string, comment: string): Promise<void> {
    // The same words again are the same question: its first try may have lost no more than the answer.
    if (this.begun?.comment !== comment) this.begun = this.begin(user, shop_id, comment);
    const question = this.begun;
    let step = 'placeQuestion';
    const place = async () => {
      const stored: RealtimeQuestion = await firstValueFrom(this.questionService.placeQuestion(question));
      step = 'createQuestion';
      await this.questionRealtimeService.createQuestion(stored, () => {
        step = 'placeQuestionNotification';
        return firstValueFrom(this.questionService.placeQuestionNotification(stored, stored));
      });
      return stored;
    };
    let fault: unknown;
    const attempt = () =>
      place().catch((error: unknown) => {
        if (step === 'placeQuestion') throw error;
        fault = error;
        return undefined;
      });
    let placed: Pick<Question, 'id' | 'shop_id'> | undefined;
    try {
      placed = await this.sending.run(attempt, '문의 내용을 접수 중 입니다. \n 잠시만 기다려주세요');
    } catch {
      // The user has seen the error, and the words are still there.
      return;
    }
    if (!placed) {
      await this.report(step, fault);
      if (step === 'createQuestion' && !this.sending.isLeft()) this.document.location.reload();
      return;
    }
    this.begun = undefined;
    void this.toastService.successTopToast('문의가 접수 되었습니다');
    this.orderEventService.publishOrderSegChange('questions');
    if (!this.sending.isLeft()) await this.nav.navigateRoot('/order', { replaceUrl: true });
    this.track({ label: String(placed.id), shop_id, user_id: user.id });
  }

  private begin = (user: User, shop_id: string, comment: string): Question => ({
    // The backend takes both as new records, and answers with the real ones.
    shop: new Shop(),
    buyer: new User(),
    user_id: user.id,
    shop_id,
    comment,
    status: 1,
    room_id: this.rs.getRoomId(),
  });

  /** Resolves when the message could be read and the report has arrived: a reload may follow, and cut both off. */
  private async report(category: string, error: unknown): Promise<void> {
    const report = { category, description: errorText(error) };
    const arrived = firstValueFrom(this.bugReportService.add(report)).catch(() => {});
    const toast = await this.toastService.networkToast();
    if (toast) await toast.onDidDismiss();
    await arrived;
  }

  private track(fields: { label: string; shop_id: Id; user_id?: Id }): void {
    const { shop_id, user_id } = fields;
    this.appEventService.add({ category: 'question_purchase', shop_id, user_id }).subscribe({ error: () => {} });
    this.gaService.track('question_completed', fields);
    void this.appsFlyerService.logEvent('question_completed', 0, 'USD', fields);
  }
}
