import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { chooseProducts } from '@/orders/modals/open-order-modals';
import { Steps } from '@/realtime/steps';
import { ChatUtil } from '@/shared/rights/chat-util';

import { Room } from './room';
import { RoomSending } from './room-sending';

/** Carries out what is tapped in the bars of a question's room. */
@Injectable()
export class QuestionActions {
  private readonly alertService = inject(AlertService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly failures = inject(Failures);
  private readonly modals = inject(ModalController);
  private readonly room = inject(Room);
  private readonly sending = inject(RoomSending);
  private readonly soundService = inject(SoundService);
  private readonly steps = inject(Steps);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);

  questionEndConfirm(): void {
    void this.alertService.confirm('문의를 종료하시겠습니까?', () => void this.end());
  }

  /** Lets the customer choose dishes, and sends them with their price as a message. */
  async presentProductSelectModal(): Promise<void> {
    const shopId = this.chatUtil.shopId(this.room.order(), this.room.question(), this.room.deliveryOrder());
    const { data } = await chooseProducts(this.modals, shopId);
    if (data?.state !== 'selected') return;
    const total = this.translate.instant('메뉴 총금액') as string;
    await this.sending.sendMessage(`${data.selected_product_text} \n\n ${total} ${data.sub_total}`);
  }

  private async end(): Promise<void> {
    const question = this.room.question();
    if (!question) return;
    void this.soundService.playSelection();
    const end = () =>
      this.steps.questions.take(question, 2).catch((reason: unknown) => {
        const words = '문의상태변경에 실패하였습니다. 문제가 지속될시 담당자에게 문의바랍니다';
        this.failures.tell(reason, { words });
        return undefined;
      });
    const ended = await this.room.acting.run(end, '문의를 종료중입니다');
    if (!ended) return;
    this.room.question.set({ ...question, ...ended.answer });
    if (ended.outcome !== 'untold') return void this.toastService.successMiddleToast('문의가 종료되었습니다');
    const failed = '실시간 문의상태변경에 실패하였습니다. 문제가 지속될시 담당자에게 문의바랍니다';
    void this.toastService.dangerTopToast(failed);
  }
}
