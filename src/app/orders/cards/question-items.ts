import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { shopNameIn } from '@/core/records/order';
import { RealtimeQuestion } from '@/realtime/records';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/status/datetime';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { ChatLine } from './chat-line';
import { ShopButtons } from './shop-buttons';

function shopNameOf(question: () => RealtimeQuestion) {
  const translate = inject(TranslateService);
  return computed(() => shopNameIn(question(), translate.getCurrentLang()));
}

function newLabelOf(question: () => RealtimeQuestion) {
  const datetime = inject(Datetime);
  const now = tick();
  return computed(() => {
    now();
    return datetime.newLabel(question().timestamp as number | undefined);
  });
}

/** A customer's open question to a shop. */
@Component({
  selector: 'app-user-process-question-item',
  imports: [ChatLine, IonSpinner, ShopButtons, TranslatePipe],
  template: `
    @let question = this.question();
    <h3>
      <button class="card-link" type="button" (click)="opened.emit()">
        {{ (question.reply_time ? '문의를 진행 중입니다' : '문의를 확인 중입니다') | translate }}
      </button>
      @if (newLabel()) {
        <span class="tag good">{{ newLabel() | translate }}</span>
      }
    </h3>
    <div class="line">
      <p>
        <strong>{{ shopName() }}</strong>
        <br />{{ question.comment }}
      </p>
      <span class="answer">
        <small>{{ '응답시간' | translate }}</small>
        @if (question.reply_time) {
          <b>{{ question.reply_time }}{{ '초' | translate }}</b>
        } @else {
          <ion-spinner name="dots" />
        }
      </span>
    </div>
    <small class="muted">{{ '문의시간' | translate }} {{ question.created_at }}</small>
    <app-chat-line [activity]="question.chatActivity" />
    <app-shop-buttons [shop]="question.shop ?? {}" [shopId]="question.shop_id" />
  `,
  styleUrl: './customer-card.scss',
  styles: `
    .line {
      display: flex;
      justify-content: space-between;
      gap: var(--space-3);

      p {
        min-width: 0;
        overflow-wrap: anywhere;
        white-space: pre-line;
      }
    }

    .answer {
      display: grid;
      flex: none;
      justify-items: center;
      align-self: start;
      padding: var(--space-2) var(--space-3);
      border-radius: var(--radius-input);
      background: var(--warn-soft);
      color: var(--warn);
    }

    ion-spinner {
      height: 20px;
      color: inherit;
    }
  `,
  host: { class: 'question' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserProcessQuestionItem {
  readonly question = input.required<RealtimeQuestion>();
  readonly opened = output();
  protected readonly newLabel = newLabelOf(this.question);
  protected readonly shopName = shopNameOf(this.question);
}

/** An open question to a shop, as the shop sees it. */
@Component({
  selector: 'app-owner-question-item',
  imports: [ChatLine, DateToDayPipe, IonSpinner, TranslatePipe],
  template: `
    @let question = this.question();
    @let buyer = question.buyer;
    <div class="line">
      <span class="tags">
        <span class="tag tertiary">{{ '문의' | translate }}</span>
        <small class="muted">{{ question.display_id }}</small>
      </span>
      <span class="tags">
        <small class="muted">{{ question.created_at | dateToDay: '' : 'M-DD H:mm' }}</small>
        @if (newLabel()) {
          <span class="tag good">{{ newLabel() | translate }}</span>
        }
      </span>
    </div>
    @if (question.comment) {
      <p class="comment">{{ question.comment }}</p>
    }
    <div class="line">
      <button class="card-link" type="button" (click)="opened.emit()">
        <strong>
          @if (buyer?.locale; as flag) {
            <img [src]="'assets/images/flags/' + flag + '.png'" [alt]="flag" width="20" height="15" />
          }
          {{ buyer?.name }}
        </strong>
        <small class="muted">{{ shopName() }}</small>
        @if (question.reply_time) {
          <small class="muted">{{ '응답시간' | translate }} {{ question.reply_time }}{{ '초' | translate }}</small>
        }
      </button>
      <span class="tag" [class]="question.reply_time ? 'success' : 'primary'">
        @if (!question.reply_time) {
          <ion-spinner name="lines-sharp-small" />
        }
        {{ '문의접수' | translate }}
      </span>
    </div>
    <app-chat-line [activity]="question.chatActivity" />
  `,
  styleUrl: './customer-card.scss',
  styles: `
    .line,
    .tags {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2);
    }

    .card-link {
      overflow-wrap: anywhere;
    }

    .comment {
      color: var(--ion-color-danger);
      font-weight: var(--weight-bold);
      text-align: center;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    .tag {
      gap: var(--space-1);
    }

    ion-spinner {
      width: 14px;
      height: 14px;
      color: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerQuestionItem {
  readonly question = input.required<RealtimeQuestion>();
  readonly opened = output();
  protected readonly newLabel = newLabelOf(this.question);
  protected readonly shopName = shopNameOf(this.question);
}
