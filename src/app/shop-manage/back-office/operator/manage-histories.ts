import { ChangeDetectionStrategy, Component, Directive, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { Observable, map } from 'rxjs';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { ModalHeader } from '@/shared/page/page-header';

import { Fact } from '../facts';
import { ManageTodo, ManageTodoService } from './manage-todo-service';
import { todoColor } from './todo-color';

const imports = [Fact, IonContent, IonProgressBar, ListState, ModalHeader];

@Directive()
abstract class ManageHistories implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  protected readonly manageTodoService = inject(ManageTodoService);

  protected abstract readonly title: string;
  protected abstract request(): Observable<ManageTodo[]>;
  protected readonly list = pagedList(() =>
    this.request().pipe(map((todos) => ({ data: todos, total: todos.length }))),
  );

  ngOnInit(): void {
    void this.list.refresh();
  }

  protected color = (status: ManageTodo['status']): string => todoColor(status);

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}

/** The operator's to-dos about a shop. */
@Component({
  selector: 'app-shop-manage-histories-modal',
  imports,
  templateUrl: './manage-histories.html',
  styleUrl: './manage-histories.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopManageHistoriesModal extends ManageHistories {
  readonly shopId = input.required<Id>();
  protected readonly title = '업소매니지내역';
  protected request = () => this.manageTodoService.getShopManageHistories(this.shopId());
  protected override color = (status: ManageTodo['status']) => todoColor(status, 'secondary');
}

/** The operator's to-dos about a user. */
@Component({
  selector: 'app-user-manage-histories-modal',
  imports,
  templateUrl: './manage-histories.html',
  styleUrl: './manage-histories.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserManageHistoriesModal extends ManageHistories {
  readonly userId = input.required<Id>();
  protected readonly title = '사용자매니지내역';
  protected request = () => this.manageTodoService.getUserManageHistories(this.userId());
}
