import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { fastFoodOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { Shell } from '@/platform/shell';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { LinkRow } from '@/shop-manage/catalogue/fields/link-row';
import { ShopTiles } from '@/shop-manage/catalogue/shop/shop-tiles';

import { HomeHeader, HomeSegment } from './home-header';
import { allShops, shortPull } from './home-parts';
import { ManageTodo, ManageTodoService, TodoEventService } from './manage-todo-service';
import { Waiting, WaitingCard } from './waiting-card';

const most = 3;

/** Where the operator's supporters begin: the first of their to-dos, and the shops by their last change. */
@Component({
  selector: 'app-supporter-home',
  imports: [
    HomeHeader,
    IonContent,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    LinkRow,
    ListState,
    ShopTiles,
    WaitingCard,
  ],
  template: `
    <ion-header appHome="supporter-menu" [shops]="shops" [(segment)]="segment" />
    <ion-content class="padded">
      @if (shops.loading()) {
        <ion-progress-bar slot="fixed" type="indeterminate" />
      }
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)">
        <ion-refresher-content [pullingIcon]="pullingIcon" />
      </ion-refresher>
      @switch (segment()) {
        @case ('dashboard') {
          <app-list-state [list]="todos" skeleton="line-card" />
          <div class="cards">
            @for (card of cards(); track card.status) {
              <app-waiting-card
                all="/shop-manage/todos"
                [class]="card.status"
                [title]="card.title"
                [query]="{ filterStatus: card.status }"
                [rows]="card.rows"
              />
            }
          </div>
        }
        @case ('shop') {
          <app-list-state [list]="shops" skeleton="shop" />
          <app-shop-tiles [shops]="shops.rows()" />
          <ion-infinite-scroll threshold="30%" [disabled]="shops.ended()" (ionInfinite)="shops.next($event)">
            <ion-infinite-scroll-content />
          </ion-infinite-scroll>
        }
        @case ('manage') {
          <div class="card"><app-link-row label="할일목록" to="/shop-manage/todos" /></div>
        }
      }
    </ion-content>
  `,
  styleUrl: './home.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SupporterHomePage {
  private readonly manageTodoService = inject(ManageTodoService);
  private readonly shopService = inject(ShopService);
  protected readonly pullingIcon = inject(Shell).isAndroid ? fastFoodOutline : undefined;

  protected readonly segment = signal<HomeSegment>('dashboard');
  protected readonly shops = allShops((query) =>
    this.shopService.getAll({ ...query, sort_key: 'updated_at', sort_direction: 'desc' }),
  );
  protected readonly todos = pagedList(() =>
    this.manageTodoService.getReceptionProcessing().pipe(map((todos) => ({ data: [todos], total: 1 }))),
  );
  protected readonly cards = computed(() =>
    this.todos.rows().flatMap(({ reception, processing }) => [
      {
        status: 'reception',
        title: '할일목록(처리대기)',
        rows: reception.slice(0, most).map((todo) => rowOf(todo, todo.created_at)),
      },
      {
        status: 'processing',
        title: '할일목록(처리중)',
        rows: processing.slice(0, most).map((todo) => rowOf(todo, todo.updated_at)),
      },
    ]),
  );
  protected readonly pull = shortPull(() => void this.shops.refresh());

  constructor() {
    void this.todos.refresh();
    inject(TodoEventService)
      .getManageTodoUpdatedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.todos.refresh());
  }
}

const rowOf = (todo: ManageTodo, at?: string): Waiting => ({
  id: todo.id,
  name: `${todo.id}. ${todo.title}`,
  lines: [at],
  page: `/shop-manage/todos/${todo.id}`,
  todo,
});
