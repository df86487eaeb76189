import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';

import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { ListState } from '@/shared/lists/list-state';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { LevelNamePipe } from '@/shared/text/level-name';

import { UserTransactionService } from './user-transaction-service';

/** How many points the customer has, and how they came and went. */
@Component({
  selector: 'app-my-transactions',
  imports: [
    DecimalPipe,
    DefaultStatusColorPipe,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    LevelNamePipe,
    ListState,
    PageHeader,
    TranslatePipe,
    VirtualRows,
  ],
  template: `
    <ion-header appPage="나의거래내역" />
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <dl class="card">
        <div>
          <dt>{{ '포인트' | translate }}</dt>
          <dd>{{ user()?.point ?? 0 | number }}P</dd>
        </div>
        <div>
          @let level = user()?.benefit?.level_name | levelName;
          <dt>{{ (level ? 'level 혜택' : '혜택') | translate: { level } }}</dt>
          <dd>
            {{ '업소적립' | translate }}
            @if (user()?.benefit?.review_bonus_text; as bonus) {
              + {{ bonus }}
            }
          </dd>
        </div>
      </dl>
      <app-list-state [list]="list" skeleton="line-card-list" />
      <app-virtual-rows [rows]="list.rows()" [more]="list" [height]="rowHeight">
        <ng-template let-row>
          <article role="listitem">
            <section class="card">
              <h2>
                {{ row.user_transaction_category_name | translate }}
                <span class="tag {{ row.status | defaultStatusColor }}">{{ row.status_name | translate }}</span>
              </h2>
              <p>
                <span>{{ '주문업소' | translate }}</span> <span class="cut">{{ row.shop?.name || '...' }}</span>
              </p>
              <p>
                <span>{{ '적립금액' | translate }}</span> <b>{{ row.point ?? 0 | number }}P</b>
              </p>
              <p>
                <span>{{ '적립일시' | translate }}</span> <time>{{ row.created_at }}</time>
              </p>
            </section>
          </article>
        </ng-template>
      </app-virtual-rows>
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }

    dl {
      display: grid;
      grid-template-columns: 1fr 1fr;
      margin: var(--space-4) var(--edge);

      div {
        padding: var(--space-4);
      }

      div + div {
        border-inline-start: 1px solid var(--line);
      }
    }

    dt,
    p > span:first-child {
      color: var(--muted);
      font-size: var(--text-s);
    }

    dd {
      margin: 0;
      font-weight: var(--weight-bold);
    }

    dl div:first-child dd {
      font-size: var(--text-xl);
    }

    article {
      height: 148px;
      padding: 0 var(--edge) var(--space-3);
    }

    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-content: center;
      gap: var(--space-1);
      height: 100%;
      padding: 0 var(--space-4);
    }

    h2,
    p {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      margin: 0;
      font-size: var(--text-m);
    }

    // A long name leaves its label in one line: the cards have one height.
    .cut {
      flex: 1;
      text-align: end;
    }

    time {
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyTransactionsPage implements OnInit {
  private readonly userService = inject(UserService);
  private readonly userTransactionService = inject(UserTransactionService);

  protected readonly rowHeight = 148;
  protected readonly user = signal<User | null>(null);
  protected readonly list = pagedList((page) =>
    this.userTransactionService
      .getAllMass({ page, search_text: '' })
      .pipe(map(({ userTransactions, total }) => ({ data: userTransactions, total }))),
  );
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  async ngOnInit(): Promise<void> {
    void this.list.refresh();
    this.user.set(await this.userService.getCurrentUser());
  }
}
