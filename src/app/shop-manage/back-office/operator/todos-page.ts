import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { add, filterOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { Icon } from '@/core/icon';
import { PopoverController } from '@/core/overlays/popover-controller';
import { OfficeHeader } from '@/shared/page/office-header';
import { openFilterPopover } from '@/shared/popovers/open-filter-popover';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { ManageTodoService, TodoEventService } from './manage-todo-service';
import { todoColor } from './todo-color';

/** What the operator's people have to see to, and have seen to. */
@Component({
  selector: 'app-todos',
  imports: [CardHead, Fact, Icon, OfficeContent, OfficeHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appOffice="처리업무목록" home="/shop-manage/manager-home" [search]="list">
      <button
        class="round-button"
        type="button"
        [class.on]="filterStatus()"
        [attr.aria-label]="'필터' | translate"
        (click)="presentFilterPopover($event)"
      >
        <app-icon [icon]="icons.filterOutline" />
      </button>
      <a class="round-button" routerLink="/shop-manage/todos/new" [attr.aria-label]="'등록' | translate">
        <app-icon [icon]="icons.add" />
      </a>
    </ion-header>
    <ion-content [appOfficeList]="list">
      <ng-template let-todo>
        <app-card-head [name]="'#' + todo.id + '. ' + todo.title" [to]="'/shop-manage/todos/' + todo.id">
          <span class="tag" [class]="color(todo.status)">{{ todo.status_name ?? '' | translate }}</span>
        </app-card-head>
        @if (todo.shop_id) {
          <app-fact label="업소명">{{ todo.shop_name }}</app-fact>
        }
        @if (todo.user_id) {
          <app-fact label="사용자명">{{ todo.user_name }}</app-fact>
        }
        <app-fact label="처리담당자">{{ todo.process_user_name }}</app-fact>
        <app-fact label="요청자">{{ todo.request_user_name }}</app-fact>
        <app-fact label="요청일시">{{ todo.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  styles: `
    .on {
      color: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TodosPage {
  private readonly events = inject(TodoEventService);
  private readonly manageTodoService = inject(ManageTodoService);
  private readonly popovers = inject(PopoverController);
  private readonly translate = inject(TranslateService);
  protected readonly color = todoColor;
  protected readonly icons = { add, filterOutline };

  protected readonly filterStatus = signal(
    (inject(ActivatedRoute).snapshot.queryParams['filterStatus'] as string | undefined) ?? '',
  );
  protected readonly list = officeList(
    ({ page, search_text }) =>
      this.manageTodoService
        .getAllMass({ page, filter_status: this.filterStatus(), search_text })
        .pipe(map(({ manageTodos, total }) => ({ data: manageTodos, total }))),
    { groups: ['process-status'], updated: this.events.getManageTodoUpdatedObservable() },
  );

  constructor() {
    // Loads the list again, as only the backend knows the new one's number, and whether the filter shows it.
    this.events
      .getManageTodoAddedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.list.refresh());
  }

  protected async presentFilterPopover(event: Event): Promise<void> {
    const groups = await openFilterPopover(this.popovers, event, [
      {
        type: 'select',
        name: 'status',
        label: this.translate.instant('상태') as string,
        value: this.filterStatus(),
        options: this.list.groups()['process-status'] ?? [],
      },
    ]);
    if (!groups) return;
    this.filterStatus.set(groups.find(({ name }) => name === 'status')?.value ?? '');
    void this.list.restart();
  }
}
