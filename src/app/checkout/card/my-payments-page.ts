import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { signInFirst } from '@/core/user/sign-in-first';
import { UserPayment, UserService } from '@/core/user/user-service';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { busy } from '@/shared/once/busy';
import { PageHeader } from '@/shared/page/page-header';
import { CardDesign } from '@/shared/popovers/card-design';

import { CardRegistration } from './card-registration';
import { chooseCardKind } from './open-one-pay-auth-modal';

/** The cards with which the customer pays online. */
@Component({
  selector: 'app-my-payments',
  imports: [CardDesign, Empty, IonContent, PageHeader, TranslatePipe],
  template: `
    <ion-header appPage="결제카드" back="/myinfo">
      <button class="button text" type="button" [disabled]="loading()" (click)="presentOnePayAuthModal()">
        {{ '카드등록' | translate }}
      </button>
    </ion-header>
    <ion-content class="padded">
      @if (failed()) {
        <app-empty [empty]="failure" (AddComment)="getMyPayments()" />
      } @else if (!loading() && !userPayments().length) {
        <p class="card">
          {{
            '현재 베트남 지역에서만 온라인 결제가 가능하며 온라인 결제 라벨이 붙어있는 업소에서 사용 가능합니다'
              | translate
          }}
        </p>
        <p class="none muted">{{ '등록된 카드가 없습니다' | translate }}</p>
      }
      <ul>
        @for (card of userPayments(); track card.id) {
          <li>
            <app-card-design [cardNo]="card.card_no" [cardType]="card.card_type" [cardExp]="card.token_exp" />
            <button class="button" type="button" (click)="deleteUserPayment(card)">{{ '삭제' | translate }}</button>
          </li>
        }
      </ul>
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }

    ul {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(300px, 1fr));
      gap: var(--space-6);
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: grid;
      gap: var(--space-3);
      justify-content: center;
    }

    p {
      margin: 0;
      padding: var(--space-4);
    }

    .none {
      margin-top: var(--space-8);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyPaymentsPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly isSignedIn = signInFirst();
  private readonly loadingService = inject(LoadingService);
  private readonly modals = inject(ModalController);
  private readonly registration = inject(CardRegistration);
  private readonly soundService = inject(SoundService);
  private readonly userService = inject(UserService);

  protected readonly userPayments = signal<UserPayment[]>([]);
  protected readonly loading = signal(true);
  protected readonly failed = signal(false);
  private readonly deleting = busy({ overlay: true });
  protected readonly failure: EmptyState = {
    title: '내용을 불러오지 못했습니다',
    button_text: '다시 시도',
    button_event: 'add_comment',
  };

  async ngOnInit(): Promise<void> {
    if (await this.isSignedIn()) await this.getMyPayments();
  }

  protected async getMyPayments(): Promise<void> {
    this.failed.set(false);
    const cover = await this.loadingService.presentCleanLoading();
    try {
      this.userPayments.set(await firstValueFrom(this.userService.getMyPayments()));
      this.loading.set(false);
    } catch {
      this.failed.set(true);
    } finally {
      void cover.dismiss();
    }
  }

  protected deleteUserPayment(card: UserPayment): void {
    void this.alertService.confirm('삭제하시겠습니까?', () => {
      this.deleting
        .run(() => this.userService.deleteUserPayment(card))
        .then(() => this.userPayments.update((cards) => cards.filter(({ id }) => id !== card.id)))
        // The card stays, and the customer has been told why.
        .catch(() => {});
    });
  }

  protected async presentOnePayAuthModal(): Promise<void> {
    void this.soundService.playSelection();
    const cardList = await chooseCardKind(this.modals);
    if (cardList && (await this.registration.openOnePayAuth(cardList))) await this.getMyPayments();
  }
}
