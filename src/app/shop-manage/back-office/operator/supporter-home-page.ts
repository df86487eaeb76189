import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { map } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { MoreRows } from '@/shared/lists/more-rows';
import { LinkRow } from '@/shop-manage/catalogue/fields/link-row';
import { ShopTiles } from '@/shop-manage/catalogue/shop/shop-tiles';

import { HomeContent } from './home-content';
import { HomeHeader } from './home-header';
import { operatorHome } from './home-parts';
import { ManageTodo, ManageTodoService, RunningTodos } from './manage-todo-service';
import { Waiting, WaitingList } from './waiting-card';

const most = 3;

/** Where the operator's supporters begin: the first of their to-dos, and the shops by their last change. */
@Component({
  selector: 'app-supporter-home',
  imports: [HomeContent, HomeHeader, LinkRow, MoreRows, ShopTiles],
  template: `
    <ion-header name="supporter-menu" [appHome]="home" />
    <ion-content [appHome]="home">
      <ng-template #shops>
        <app-shop-tiles [shops]="home.shops.rows()" />
        <app-more-rows [list]="home.shops" />
      </ng-template>
      <ng-template #menu>
        <div class="card"><app-link-row label="할일목록" to="/shop-manage/todos" /></div>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupporterHomePage {
  private readonly manageTodoService = inject(ManageTodoService);
  private readonly shopService = inject(ShopService);

  protected readonly home = operatorHome({
    shops: (query) => this.shopService.getAll({ ...query, sort_key: 'updated_at', sort_direction: 'desc' }),
    work: () => this.manageTodoService.getReceptionProcessing().pipe(map(firstOf)),
  });
}

const firstOf = ({ reception, processing }: RunningTodos): WaitingList[] => [
  {
    status: 'reception',
    title: '할일목록(처리대기)',
    all: '/shop-manage/todos',
    query: { filterStatus: 'reception' },
    rows: reception.slice(0, most).map((todo) => rowOf(todo, todo.created_at)),
  },
  {
    status: 'processing',
    title: '할일목록(처리중)',
    all: '/shop-manage/todos',
    query: { filterStatus: 'processing' },
    rows: processing.slice(0, most).map((todo) => rowOf(todo, todo.updated_at)),
  },
];

const rowOf = (todo: ManageTodo, at?: string): Waiting => ({
  id: todo.id,
  name: `${todo.id}. ${todo.title}`,
  lines: [at],
  page: `/shop-manage/todos/${todo.id}`,
  todo,
});
