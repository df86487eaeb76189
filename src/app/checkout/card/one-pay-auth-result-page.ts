import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';

import { leaving } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { CardRegistration, registrationFailed } from './card-registration';
import { GatewayAnswer } from './payment-service';

/** The result of registering a card: a small amount was reserved, then refunded. */
@Component({
  selector: 'app-one-pay-auth-result',
  imports: [IonContent, PageHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appPage="카드등록" />
    <ion-content class="padded">
      <ul class="rows card">
        @for (step of steps(); track step.note) {
          <li class="row">
            <span>
              @if (step.answer.vpc_TxnResponseCode !== '0') {
                <b>Error code: {{ step.answer.vpc_TxnResponseCode }}</b>
              }
              {{ step.answer.vpc_Message }}
              @if (step.answer.vpc_TxnResponseCode !== '0' && $first) {
                <small class="muted">{{ failed | translate }}</small>
              }
            </span>
            <small class="end">{{ step.note }}</small>
          </li>
        }
      </ul>
      <a class="button" routerLink="/my-payments">{{ '결제카드' | translate }}</a>
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }

    .button {
      margin-top: var(--space-4);
    }

    .row {
      padding-inline: var(--space-4);
    }

    span {
      display: grid;
      gap: var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnePayAuthResultPage implements OnInit {
  private readonly registration = inject(CardRegistration);
  private readonly router = inject(Router);
  private readonly isLeft = leaving();
  private readonly params = inject(ActivatedRoute).snapshot.queryParams;

  protected readonly failed = registrationFailed;
  private readonly authRefundData = signal<GatewayAnswer | undefined>(undefined);
  protected readonly steps = computed(() => {
    const refund = this.authRefundData();
    return [
      { note: 'Authorize', answer: this.params },
      ...(refund ? [{ note: 'Authorize Refund', answer: refund }] : []),
    ];
  });

  async ngOnInit(): Promise<void> {
    const result = await this.registration.save(this.params);
    this.authRefundData.set(result?.data);
    if (result?.success && !this.isLeft()) await this.router.navigateByUrl('/my-payments', { replaceUrl: true });
  }
}
