import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';

import { UserBenefit } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { ContentHeader } from '@/shared/page/content-header';
import { PageHeader } from '@/shared/page/page-header';
import { LevelNamePipe } from '@/shared/text/level-name';

interface BenefitLevel {
  level_text: string;
  level_name: string;
  limit_order_amount_text: string;
  review_bonus_text: string;
}

/** A customer's level this month, and what each level gives. */
@Component({
  selector: 'app-benefits',
  imports: [ContentHeader, IonContent, LevelNamePipe, ListState, PageHeader, TranslatePipe],
  templateUrl: './benefits-page.html',
  styleUrl: './benefits-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BenefitsPage implements OnInit {
  private readonly auth = inject(Auth);
  private readonly userService = inject(UserService);

  protected readonly benefit = signal<UserBenefit | undefined>(undefined);
  protected readonly levels = record(() =>
    this.auth.getBenefit<BenefitLevel>().pipe(
      tap(({ currentUser }) => this.benefit.set(currentUser.benefit)),
      map(({ benefitList }) => benefitList),
    ),
  );
  protected readonly rules = [
    '회원등급은 매월 1일 자동 적용됩니다.',
    '리뷰 작성 포인트 지급은 업소별 포인트 지급과 별개로 적립됩니다.',
    '환율 변동에 따라 기준 금액이 틀려질 수 있습니다.',
    '회원등급은 이전 월(1일~말일)의 주문 금액을 기준으로 산정됩니다. (전화,문의주문 미포함)',
    '프로모션 진행으로 인하여 한시적으로 회원등급 기준 및 등급별 혜택이 기본 정책과 다르게 운영될 수 있습니다.',
    '회원등급 및 제공 혜택은 당사 사정에 의해 별도 고지 없이 변경 및 중지될 수 있습니다.',
  ];

  async ngOnInit(): Promise<void> {
    this.benefit.set((await this.userService.getCurrentUser())?.benefit);
    void this.levels.refresh();
  }
}
