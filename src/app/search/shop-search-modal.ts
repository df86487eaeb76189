import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Shop } from '@/core/records/shop';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { isWritten } from '@/shared/once/is-written';
import { Newest } from '@/shared/once/newest';
import { ModalHeader } from '@/shared/page/page-header';

import { FoundRow } from './found-row';
import { SearchService } from './search-service';

@Component({
  selector: 'app-shop-search-modal',
  imports: [
    Empty,
    FoundRow,
    IonContent,
    IonProgressBar,
    IonSearchbar,
    IonToolbar,
    ListSkeleton,
    ModalHeader,
    TranslatePipe,
  ],
  template: `
    <ion-header appModal="상점검색" (closed)="close()">
      <ion-toolbar>
        <ion-searchbar
          showCancelButton="focus"
          enterkeyhint="search"
          [placeholder]="'상점검색' | translate"
          [cancelButtonText]="'취소|단추' | translate"
          (keydown.enter)="enter($event)"
        />
        @if (loading()) {
          <ion-progress-bar type="indeterminate" />
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @if (loading()) {
        <app-list-skeleton type="chats" />
      } @else {
        <ul class="rows">
          @for (shop of shops(); track shop.id) {
            <li>
              <button class="row" type="button" (click)="choose(shop)">
                <app-found-row [picture]="shop.thumb_url" [name]="shop.name" [note]="shop.owner?.name" />
              </button>
            </li>
          } @empty {
            <li><app-empty [empty]="{ title: '검색 결과가 없습니다' }" /></li>
          }
        </ul>
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSearchModal {
  private readonly overlay = inject(OwnOverlay);
  private readonly searchService = inject(SearchService);
  private readonly toastService = inject(ToastService);

  protected readonly shops = signal<Partial<Shop>[]>([]);
  private readonly request = new Newest();
  protected readonly loading = this.request.loading;

  protected enter(event: Event): void {
    if (!isWritten(event)) return;
    const field = event.target as HTMLInputElement;
    field.blur();
    this.search(field.value);
  }

  private search(search_text: string): void {
    if (!search_text) {
      void this.toastService.warningMiddleToast('검색어를 입력해주세요');
      return;
    }
    this.request.run(this.searchService.searchTextShops({ search_text })).subscribe({
      next: (shops) => this.shops.set(shops ?? []),
      error: () => {},
    });
  }

  protected choose(shop: Partial<Shop>): void {
    void this.overlay.close({ state: 'selected', shop });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
